#include "world/combat/music_choice.h"

#include "whole_world.h"

#include <gtest/gtest.h>

TEST(MusicChoice, hears_what_kind_of_place_it_is) {
	Hardware hardware;
	Game     game({PACKAGE_DIR, "/nowhere"}, hardware);
	struct { const char *zone, *kind; } places[] = {
		{"ruined_mine", "mine"}, {"howling_forest", "forest"}, {"sludge_marsh", "marsh"}, {"coral_shore", "field"}, {"under_prison", "dungeon"},
	};
	for (auto [zone, kind] : places) EXPECT_EQ(MusicChoice::zone_kind(game.data, game.data.zones[zone].origin, false), kind) << zone;
	EXPECT_EQ(MusicChoice::zone_kind(game.data, {9999, 0, 9999}, false), "field");
	EXPECT_EQ(MusicChoice::zone_kind(game.data, (*game.data.zones.begin()).origin, true), "village");
}
