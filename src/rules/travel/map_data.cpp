#include "rules/travel/map_data.h"

#include <cmath>

#include "core/text.h"
#include "rules/character/character_state.h"
#include "rules/home/realty.h"
#include "rules/travel/warp.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"

MapData::Standing MapData::standing(const GameData& data, const WorldMap& map, DungeonLayouts& dungeons, const Vec3& at) {
	Standing here;
	for (auto& dungeon : data.dungeons)
		if (!holds(dungeons.hidden, dungeon.id) && flat_distance(at, Dungeon::origin(data, dungeon)) <= dungeons.of(dungeon).radius) {
			here.dungeon = &dungeon;
			break;
		}
	for (auto& zone : data.zones)
		if (zone.radius > 0 && flat_distance(at, zone.origin) <= zone.radius) {
			here.zone = &zone;
			break;
		}
	here.site    = map.site_for(WorldMap::chunk_of(at.x, at.z));
	here.on_site = here.site.radius > 0 && flat_distance(at, here.site.center) <= here.site.radius;
	return here;
}

std::string MapData::compass(Vec2 way) {
	constexpr double SHARE = 0.38;  // of the way; less of a direction isn't worth naming
	double far = glm::length(way);
	if (far < 1) return "여기";
	std::string word;
	if (std::abs(way.y) > SHARE * far) word += way.y > 0 ? "남" : "북";
	if (std::abs(way.x) > SHARE * far) word += way.x > 0 ? "동" : "서";
	return word + "쪽";
}

std::string MapData::distance_text(double metres) {
	if (metres < 1) return "여기";
	return metres < 1000 ? fill("%dm", round_half_away(metres)) : fill("%.1fkm", metres / 1000);
}

std::string MapData::coord_text(double x, double z) { return fill("x %d  z %d", x, z); }

std::string MapData::level_text(int low, int high) { return high <= 0 ? "" : low == high ? fill("Lv.%d", low) : fill("Lv.%d~%d", low, high); }

std::vector<MapPlace> MapData::places(const GameData& data, const WorldMap& map, const CharacterState& state, const Vec3& player) {
	using Kind = MapPlace::Kind;
	constexpr int WILD_RINGS = 4;
	std::vector<MapPlace> places{{Warp::VILLAGE_ID, Warp::VILLAGE_NAME, {0, 0}, 52, {0.88, 0.78, 0.42}, Kind::Village, 0, 0, true}};
	for (auto& site : Warp::sites(data)) {
		const DungeonDef* dungeon = data.dungeons.find(site.dungeon);
		const Zone*       zone    = data.zones.find(site.id);
		bool              found   = Warp::is_found(state.warps, site.id);
		if (!zone && dungeon && dungeon->hidden && !found) continue;  // a secret
		MapPlace place{site.id, site.name, {site.origin.x, site.origin.z}, site.radius > 0 ? site.radius : 30, zone ? zone->color : Colour{0.62, 0.52, 0.82},
		               site.dungeon.empty() ? Kind::Zone : Kind::Dungeon, 0, 0, found};
		for (auto& monster : data.monsters) {
			if (!zone || monster.zone != zone->id) continue;
			place.low  = place.high == 0 ? monster.level : std::min(place.low, monster.level);
			place.high = std::max(place.high, monster.level);
		}
		if (place.high == 0 && zone && zone->levels) place.low = zone->levels->front(), place.high = zone->levels->back();  // a zone without monsters of its own has those of others
		if (!zone && dungeon) place.low = place.high = dungeon->level_min;
		places.push_back(std::move(place));
	}
	std::stable_sort(places.begin() + 1, places.end(), [](auto& a, auto& b) { return glm::length(a.at) < glm::length(b.at); });

	if (auto& fell = state.death_pos) places.push_back({"death_spot", "내가 쓰러진 자리", {(*fell)[0], (*fell)[1]}, 6, {0.86, 0.24, 0.24}, Kind::Death, 0, 0, true});
	for (auto& plot : Realty::catalog(state)) {
		Vec3 at = Realty::plot_center(map.site_for(plot.chunk));
		if (plot.owned) places.push_back({Warp::land_warp_id(plot.id), "★ " + plot.name, {at.x, at.z}, Realty::PLOT_HALF, {1, 0.84, 0.36}, Kind::Land, 0, 0, true});
	}
	const ptrdiff_t known = std::ssize(places);
	for (Chunk chunk : WorldMap::chunks_around(WorldMap::chunk_of(player.x, player.z), WILD_RINGS)) {
		MapSite site  = map.site_for(chunk);
		bool    field = site.kind == "high_field";
		if (!field && site.kind != "healing") continue;
		places.push_back({fill("wild:%d,%d", chunk.x, chunk.z), site.name.empty() ? "들판" : site.name, {site.center.x, site.center.z}, site.radius > 0 ? site.radius : 38,
		                  field ? Colour{0.86, 0.42, 0.36} : Colour{0.42, 0.68, 0.92}, field ? Kind::WildField : Kind::WildWater, field ? site.level : 0, field ? site.level : 0, false});
	}
	auto away = [&](const MapPlace& place) { return glm::distance(place.at, Vec2{player.x, player.z}); };
	std::stable_sort(places.begin() + known, places.end(), [&](auto& a, auto& b) { return away(a) < away(b); });
	return places;
}
