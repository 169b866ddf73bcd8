// The large map in its window. A click on a place tells what is there, and an arrow can lead the player to it.
#include "core/text.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/advice.h"
#include "rules/settings/platform.h"
#include "screens/menu/map_view.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

namespace {

// What the window knows of its map: the view lives as long as the window is open.
using Map = Handle<MapView>;

std::string way_text(const Desk& desk, Vec2 at) {
	Vec2 way = at - Vec2{desk.surroundings.at.x, desk.surroundings.at.z};
	return MapData::distance_text(glm::length(way)) + " " + MapData::compass(way);
}

std::string about(const Desk& desk, const MapPlace& place) {
	std::vector<std::string> parts{place.name};
	if (std::string levels = MapData::level_text(place.low, place.high); !levels.empty())
		parts.push_back(fill("%s · %s", levels, Advice::danger_of(desk.game.player.level(), place.low, place.high)));
	parts.push_back(MapData::coord_text(place.at.x, place.at.y));
	parts.push_back(way_text(desk, place.at));
	using enum MapPlace::Kind;
	if (place.kind == Dungeon) parts.push_back("던전");
	else if (place.kind == WildField) parts.push_back("끝없는 세계 · 가 보면 진짜로 있다");
	else if (place.kind == WildWater) parts.push_back("낚시터");
	else if (place.kind != Empty && place.kind != Village) parts.push_back(place.found ? "가 봤다" : "아직 안 가 봄");
	return "[고른 곳] " + join(parts, "   ·   ");
}

void lead(const Desk& desk, const MapPlace& place) {
	desk.windows.close();
	guide_to(desk, {place.id, place.name, place.at});
}

std::string here(const Desk& desk, const MapView& map) {
	const Vec2 me{desk.surroundings.at.x, desk.surroundings.at.z};
	for (auto& place : map.places)
		if (glm::distance(place.at, me) <= place.radius) return place.name + " 안";
	return WorldMap::field_label(WorldMap::chunk_of(me.x, me.y));
}

// The first line can always be seen below the map, and its last two buttons never move.
Page::Row first_row(const Desk& desk, const Map& map) {
	using enum MapPlace::Kind;
	Page::Row row, home{.text = "내 자리로", .press = [map] { map->reset_view(); }};
	if (auto& picked = map->picked) {
		row = {.text = fill("«%s»로 안내", picked->name), .press = [&desk, place = *picked] { lead(desk, place); }};
		const bool warps = picked->found && (picked->kind == Zone || picked->kind == Dungeon || picked->kind == Village || picked->kind == Land);
		if (warps) row.beside.push_back({.text = "순간이동", .press = [&desk, id = picked->id] { desk.wishes.warp_requested(id); }});
		if (!warps || desk.ui.size().x > desk.ui.size().y) row.beside.push_back(home);  // a phone held upright has no room for five buttons
	} else row = home;
	row.beside.push_back({.text = "＋ 크게", .press = [map] { map->zoom_step(true); }});
	row.beside.push_back({.text = "－ 작게", .press = [map] { map->zoom_step(false); }});
	return row;
}

Rows::List rows_of(const Desk& desk, const Map& map) {
	using enum MapPlace::Kind;
	if (!map) return {};
	const bool        pad  = desk.game.platform.played_by() == PlayedBy::Pad;  // it has no pointer
	const std::string look = pad ? "아래에서 한 곳을 고르면 지도에 보여 준다." : "지도를 눌러 보면 그 자리가 어디인지 알려 준다.";
	Rows::List rows{first_row(desk, map), Rows::note(map->picked ? about(desk, *map->picked) : look)};
	if (!desk.memory.destination.name.empty()) rows.push_back({.text = "안내 그만두기", .press = [&desk] { guide_to(desk, {}); }});
	rows.push_back(Rows::heading(fill("내 자리   %s   ·   %s", MapData::coord_text(desk.surroundings.at.x, desk.surroundings.at.z), here(desk, *map))));
	rows.push_back(Rows::heading(fill("가 볼 곳 %d 군데", map->places.size())));
	for (auto& place : map->places) {
		std::vector<std::string> parts{place.kind == Village ? "[집]" : place.found ? "[가봄]" : "[아직]", place.name};
		if (std::string levels = MapData::level_text(place.low, place.high); !levels.empty()) parts.push_back(levels);
		if (place.kind == Dungeon) parts.push_back("· 던전");
		rows.push_back({.text = join(parts, "  "), .value = way_text(desk, place.at), .press = [map, place] { map->show(place); },
		                .beside = {{.text = "안내", .press = [&desk, place] { lead(desk, place); }}}});
	}
	return rows;
}

}  // namespace

Page map_window(const Desk& desk) { return map_window(desk, ""); }

Page map_window(const Desk& desk, const std::string& first) {
	auto map = std::make_shared<Map>();
	return {
		.title = "세계 지도" + desk.game.platform.hint(" (M)", "", ""),
		.build = [&desk, map, first](Element& room) {
			*map = room.add<MapView>(desk, MapData::places(desk.game.data, desk.map, desk.game.player.state, desk.surroundings.at));
			for (auto& place : (*map)->places)
				if (place.id == first) (*map)->show(place);
			// The map takes the whole height of the window, except for the lines that belong to it.
			Element& list  = *room.parent();
			list.on_resize = [map, &list] {
				constexpr double LOWEST = 170, LOW = 360, ROW = 52, NOTE = 44;  // px
				if (*map) (*map)->min_size = Vec2{0, std::max(LOWEST, list.size().y - ROW - (list.size().y > LOW ? NOTE : 0))};
			};
		},
		.rows   = [&desk, map](const Page::Asked&) { return rows_of(desk, *map); },
		.closed = [map] { if (*map) (*map)->remove(); },  // and with it the picture of the land
	};
}
