// The land, as long texts: every build must make the same, or players would meet in different worlds.
#pragma once
#include "core/random.h"
#include "core/text.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/land/scatter.h"
#include "rules/land/terrain.h"
#include "rules/land/village_plan.h"
#include "rules/land/world_map.h"

namespace SameWorld {

inline std::string heights() {
	Terrain     ground;
	std::string all;
	for (int i = 0; i < 1000; i++) all += fill("%.2f ", ground.raw_height((i % 40 - 20) * 173.0, (i / 40 - 12) * 211.0));
	return all;
}

inline std::string sites() {
	Terrain  ground;
	WorldMap map;
	map.habitable = [&](Vec3 center) { return ground.chunk_habitable(center); };
	std::string all;
	for (Chunk chunk : WorldMap::chunks_around({}, 8)) {
		MapSite site = map.site_for(chunk);
		all += fill("%s %s %d\n", site.kind, site.name, site.level);
	}
	return all;
}

inline std::string village() {
	Random      dice(7);
	std::string all;
	for (auto& spot : VillagePlan::plan({{0, 1}, {0.6, -0.8}}, &dice).placed) all += fill("%.2f %.2f ", spot.x, spot.z);
	return all;
}

inline std::string dungeons() {
	std::string all;
	for (int i = 0; i < 40; i++)
		for (auto& room : lay_out_dungeon(fill("cave%d", i), 3 + i % 9, Side::South).rooms) all += fill("%d %d %.2f %.2f ", room.column, room.row, room.hw, room.hd);
	return all;
}

inline std::string scatter() {
	std::string all;
	for (auto& spot : Scatter::placements("meadow|tree", 200, 40)) all += fill("%.2f %.2f %.2f ", spot.pos.x, spot.pos.z, spot.scale);
	return all;
}

}  // namespace SameWorld
