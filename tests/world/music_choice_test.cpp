#include "world/combat/music_choice.h"

#include "rules/dungeon/dungeon.h"
#include "whole_world.h"

#include <gtest/gtest.h>

TEST(MusicChoice, hears_what_kind_of_place_it_is) {
	Hardware hardware;
	Game     game({PACKAGE_DIR, "/nowhere"}, hardware);
	struct { const char *zone, *kind; } places[] = {
		{"ruined_mine", "mine"}, {"howling_forest", "forest"}, {"sludge_marsh", "marsh"}, {"coral_shore", "field"}, {"under_prison", "dungeon"},
	};
	WorldMap       map;
	DungeonLayouts dungeons;
	auto kind_at = [&](const Vec3& at, bool village = false) { return MusicChoice::zone_kind(MapData::standing(game.data, map, dungeons, at), village); };
	for (auto [zone, kind] : places) EXPECT_EQ(kind_at(game.data.zones[zone].origin), kind) << zone;
	for (auto& dungeon : game.data.dungeons) EXPECT_EQ(kind_at(Dungeon::origin(game.data, dungeon)), "dungeon") << dungeon.id;
	EXPECT_EQ(kind_at({9999, 0, 9999}), "field");
	EXPECT_EQ(kind_at((*game.data.zones.begin()).origin, true), "village");
}
