#include "rules/travel/map_data.h"

#include <cmath>

#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"

MapData::Standing MapData::standing(const GameData& data, const WorldMap& map, DungeonLayouts& dungeons, const Vec3& at) {
	Standing here;
	for (auto& dungeon : data.dungeons)
		if (flat_distance(at, Dungeon::origin(data, dungeon)) <= dungeons.of(dungeon).radius) {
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
