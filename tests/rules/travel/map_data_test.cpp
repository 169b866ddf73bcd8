#include "../small_game.h"
#include "rules/travel/map_data.h"

#include <gtest/gtest.h>

TEST(MapData, says_where_something_lies) {
	struct { Vec2 way; const char* word; } ways[] = {{{10, -10}, "북동쪽"}, {{0, 5}, "남쪽"}, {{10, 3}, "동쪽"}, {{0.5, 0.5}, "여기"}, {{-9, -1}, "서쪽"}};
	for (auto& [way, word] : ways) EXPECT_EQ(MapData::compass(way), word) << way.x;
	struct { double far; const char* text; } distances[] = {{0.5, "여기"}, {12.5, "13m"}, {999.4, "999m"}, {1234, "1.2km"}};
	for (auto [far, text] : distances) EXPECT_EQ(MapData::distance_text(far), text);
	EXPECT_EQ(MapData::coord_text(-12.7, 3.2), "x -12  z 3");
}

TEST(MapData, tells_the_levels_of_a_zone_by_who_lives_there) {
	SmallGame game;
	Monster mild, wild;
	mild.id = "mild", mild.zone = "meadow", mild.level = 3;
	wild.id = "wild", wild.zone = "meadow", wild.level = 7;
	Zone meadow, empty, borrowed;
	meadow.id = "meadow", meadow.levels = std::array{5, 9};
	empty.id = "empty", empty.origin.x = 100;
	borrowed.id = "borrowed", borrowed.origin.x = 200, borrowed.levels = std::array{5, 9};
	game.data.monsters.replace({mild, wild});
	game.data.zones.replace({meadow, empty, borrowed});
	Texts told;
	for (auto& place : MapData::places(game.data, WorldMap(), game.player.state, {}))
		if (place.kind == MapPlace::Kind::Zone) told.push_back(place.id + " " + MapData::level_text(place.low, place.high));
	EXPECT_EQ(told, (Texts{"meadow Lv.3~7", "empty ", "borrowed Lv.5~9"}));
}
