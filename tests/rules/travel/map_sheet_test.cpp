#include "rules/travel/map_sheet.h"

#include <gtest/gtest.h>

TEST(MapSheet, keeps_the_point_under_the_finger) {
	MapSheet sheet{.area = {-200, -300, 400, 600}, .size = {640, 400}};
	for (double factor : {1.35, 1 / 1.35, 9.0, 0.01}) {
		Vec2 finger{500, 77}, under = sheet.to_world(finger);
		sheet.zoom_at(factor, finger);
		EXPECT_LT(glm::distance(sheet.to_world(finger), under), 1e-6) << factor;
		EXPECT_LT(glm::distance(sheet.to_screen(under), finger), 1e-6) << factor;
	}
	EXPECT_EQ(sheet.zoom, MapSheet::ZOOM_MIN);
}

TEST(MapSheet, shows_the_hand_built_land_or_what_lies_round_a_traveller) {
	using enum MapPlace::Kind;
	MapPlace places[] = {{.at = {0, 0}, .radius = 52, .kind = Village}, {.at = {100, 0}, .radius = 24, .kind = Zone}, {.at = {9000, 0}, .radius = 38, .kind = WildField}};
	EXPECT_EQ(MapSheet::area_for(places, {0, 0}), Rect(-72, -72, 216, 144));
	EXPECT_EQ(MapSheet::area_for(places, {300, 0}).right(), 320);
	Rect far = MapSheet::area_for(places, {7000, 0});
	EXPECT_EQ(far.centre(), Vec2(7000, 0));
	EXPECT_LT(far.size.x, 1200);
}

TEST(MapNames, find_room_without_lying_over_each_other) {
	Rect sheet{0, 0, 400, 300};
	std::vector<MapNames::Wish> wishes;
	for (int i = 0; i < 4; i++) wishes.push_back({.at = {200, 150}, .r = 5, .lines = {{50, 14}, {90, 14}}});
	wishes.push_back({.at = {200, 150}, .r = 5, .lines = {{50, 14}, {90, 14}}});
	wishes.push_back({.at = {900, 150}, .r = 5, .lines = {{50, 14}, {90, 14}}, .priority = 99});  // its mark lies outside the map, so its name must not take anybody's room
	wishes.push_back({.at = {398, 20}, .r = 5, .lines = {{50, 14}, {90, 14}}});
	wishes.push_back({.at = {30, 280}, .r = 5, .lines = {{50, 14}, {500, 14}}});
	auto spots = MapNames::place(wishes, sheet);

	EXPECT_GT(spots[0].rect.top(), 150);     // below its mark
	EXPECT_LT(spots[1].rect.bottom(), 150);  // above
	EXPECT_GT(spots[2].rect.left(), 200);
	EXPECT_LT(spots[3].rect.right(), 200);
	EXPECT_TRUE(spots[4].crowded_out);
	EXPECT_EQ(spots[5].line, -1);
	EXPECT_FALSE(spots[5].crowded_out);
	EXPECT_EQ(spots[6].rect.right(), 400);
	EXPECT_EQ(spots[7].line, 0) << "longer than the sheet is wide";
	for (size_t i = 0; i < spots.size(); i++)
		for (size_t k = 0; k < i; k++) EXPECT_TRUE(spots[i].rect.common(spots[k].rect).empty()) << i << " over " << k;
}

TEST(MapNames, keep_off_the_marks_of_others) {
	// The name of the upper mark would stand below it. There it would cover the lower mark, or be so near to it that
	// one would take it for that mark's name.
	for (double below : {22, 36}) {
		std::vector<MapNames::Wish> wishes{{.at = {200, 100}, .r = 10, .lines = {{60, 12}}, .priority = 2}, {.at = {200, 100 + below}, .r = 10, .lines = {{60, 12}}, .priority = 1}};
		auto spots = MapNames::place(wishes, {{0, 0}, {400, 300}});
		for (size_t i : {0, 1}) {
			auto away = [&](Vec2 mark) { return glm::distance(mark, glm::clamp(mark, spots[i].rect.at, spots[i].rect.end())); };
			EXPECT_EQ(spots[i].line, 0);
			EXPECT_LT(away(wishes[i].at), away(wishes[1 - i].at)) << i << " " << below;
		}
	}
}

TEST(MapNames, shorten_before_they_vanish) {
	MapNames::Wish wishes[] = {{.at = {60, 50}, .r = 5, .lines = {{110, 60}, {110, 60}}, .priority = 2}, {.at = {60, 30}, .r = 5, .lines = {{50, 12}, {100, 60}}}};
	auto spots = MapNames::place(wishes, {0, 0, 120, 125});
	EXPECT_EQ(spots[0].line, 1);
	EXPECT_EQ(spots[1].line, 0);
}

TEST(RoundMap, leads_to_what_lies_beyond_its_rim) {
	struct { Vec2 way, at; } cases[] = {{{500, 0}, {79, 0}}, {{60, 0}, {42.5, 0}}, {{0, 0}, {0, 0}}, {{0, -119}, {0, -79}}};
	for (auto& [way, at] : cases) EXPECT_LT(glm::distance(RoundMap::edge_point(way, 120, 85), at), 1e-9) << way.x;
	for (auto [now, next] : {std::pair{60, 120}, {120, 240}, {240, 60}, {100, 240}}) EXPECT_EQ(RoundMap::next_range(now), next) << now;
}
