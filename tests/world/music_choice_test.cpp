#include "world/combat/music_choice.h"

#include "whole_world.h"

#include <gtest/gtest.h>

TEST(MusicChoice, hears_what_kind_of_place_it_is) {
	Hardware hardware;
	Game     game({PACKAGE_DIR, "/nowhere"}, hardware);
	auto     kind = [&](const char* zone) { return MusicChoice::zone_kind(game.data, game.data.zones[zone].origin, false); };
	for (auto& zone : game.data.zones) {
		std::string heard = kind(zone.id.c_str());
		std::string is    = !zone.dungeon.empty() ? "dungeon" : contains(zone.id, "forest") ? "forest" : contains(zone.id, "marsh") ? "marsh" : heard;
		EXPECT_EQ(heard, is) << zone.id;
	}
	EXPECT_EQ(MusicChoice::zone_kind(game.data, {9999, 0, 9999}, false), "field");
	EXPECT_EQ(MusicChoice::zone_kind(game.data, (*game.data.zones.begin()).origin, true), "village");
}
