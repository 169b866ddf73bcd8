#include "rules/travel/map_data.h"

#include <gtest/gtest.h>

TEST(MapData, says_where_something_lies) {
	struct { Vec2 way; const char* word; } ways[] = {{{10, -10}, "북동쪽"}, {{0, 5}, "남쪽"}, {{10, 3}, "동쪽"}, {{0.5, 0.5}, "여기"}, {{-9, -1}, "서쪽"}};
	for (auto& [way, word] : ways) EXPECT_EQ(MapData::compass(way), word) << way.x;
	struct { double far; const char* text; } distances[] = {{0.5, "여기"}, {12.5, "13m"}, {999.4, "999m"}, {1234, "1.2km"}};
	for (auto [far, text] : distances) EXPECT_EQ(MapData::distance_text(far), text);
	EXPECT_EQ(MapData::coord_text(-12.7, 3.2), "x -12  z 3");
}
