// Where the player can jump to: their own land, the village, and every place to which they have walked before.
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/travel/warp.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

#include <algorithm>

namespace {

constexpr Colour GOLD{1, 0.86, 0.5}, SKY{0.72, 0.88, 1}, WARNING{1, 0.72, 0.68};

Page::Row way_to(const Desk& desk, const Warp::Destination& place) {
	const std::string& blocked = desk.surroundings.no_warp;
	std::string        star    = place.land.empty() ? "" : "★ ";
	if (!place.found) return Rows::note(fill("%s — 아직 안 가 본 곳", place.name), Tok::INK_OFF);
	if (place.here) return Rows::note(fill("%s%s — 지금 여기야", star, place.name));
	if (!blocked.empty()) return {.state = Page::Row::Off, .text = star + place.name + (place.land.empty() ? "" : fill(" — 지금은 못 가 (%s)", blocked))};
	return {.text = fill("%s%s로 가기", star, place.name), .press = [&desk, id = place.id] { desk.wishes.warp_requested(id); }};
}

Rows::List places_of(const Desk& desk) {
	const CharacterState& state   = desk.game.player.state;
	const Surroundings&   around  = desk.surroundings;
	Rows::List rows{Rows::note("한 번 걸어가 본 사냥터로 곧장 갈 수 있어.\n처음 가는 곳은 걸어가야 해!")};
	if (!around.no_warp.empty()) rows.push_back(Rows::note("지금은 못 써 — " + around.no_warp, WARNING));

	auto lands = my_lands(desk);
	rows.push_back(Rows::note(lands.empty() ? "──── 내 땅 ────" : fill("──── 내 땅 (%d곳) ────", lands.size()), GOLD));
	if (lands.empty()) rows.push_back(Rows::note("아직 산 땅이 없어. 들판에 있는 «빈 땅 팝니다» 팻말 앞에서 살 수 있어!", Tok::INK_SUB));
	for (auto& land : lands) rows.push_back(way_to(desk, land));

	rows.push_back(Rows::note("──── 사냥터·던전 ────", SKY));
	auto sites = Warp::sites(desk.game.data);
	std::erase_if(sites, [&](auto& site) {  // a secret has no name yet
		const DungeonDef* dungeon = desk.game.data.dungeons.find(site.dungeon);
		return dungeon && dungeon->hidden && !Warp::is_found(state.warps, site.id);
	});
	auto places = Warp::destinations(sites, state.warps, around.warp_point);
	std::stable_partition(places.begin(), places.end(), [](auto& place) { return place.found; });
	for (auto& place : places) rows.push_back(way_to(desk, place));
	return rows;
}

}  // namespace

std::vector<Warp::Destination> my_lands(const Desk& desk) {
	const CharacterState& state = desk.game.player.state;
	std::vector<std::string> owned;
	for (auto& [id, land] : state.lands) owned.push_back(id);
	auto name = [&](int x, int z) {
		const Land* land = state.lands.find(Realty::land_id({x, z}));
		return land && !land->name.empty() ? land->name : desk.map.site_for({x, z}).name;
	};
	return Warp::land_destinations(owned, name, desk.surroundings.warp_point);
}

Page warp_window(const Desk& desk) {
	return {.title = desk.game.platform.hint("순간이동 (H)", "순간이동"), .rows = [&desk](const Page::Asked&) { return places_of(desk); }};
}
