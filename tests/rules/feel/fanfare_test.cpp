#include "rules/feel/fanfare.h"

#include <gtest/gtest.h>

TEST(Fanfare, pops_holds_and_fades) {
	struct { double value, wanted; } cases[] = {
		{Fanfare::title_scale(-1), 0.6},   {Fanfare::title_scale(0.14), 1.1075}, {Fanfare::title_scale(0.28), 1.18}, {Fanfare::title_scale(0.56), 1.045},
		{Fanfare::title_scale(0.9), 1},    {Fanfare::alpha(-0.1), 0},            {Fanfare::alpha(1.4), 1},           {Fanfare::alpha(1.9), 0.5},
		{Fanfare::alpha(2.4), 0},          {Fanfare::pillar_alpha(-1), 0},       {Fanfare::pillar_alpha(0.18), 1},   {Fanfare::pillar_alpha(0.69), 0.5},
		{Fanfare::pillar_alpha(1.2), 0},   {Fanfare::pillar_scale(0), 0},        {Fanfare::pillar_scale(0.42), 1},   {Fanfare::ring_radius(720, 0.45), 236.59},
		{Fanfare::ring_radius(720, 5), 302.4}, {Fanfare::ring_alpha(0.45), 0.5}, {Fanfare::ring_alpha(2), 0},
	};
	for (size_t i = 0; i < std::size(cases); i++) EXPECT_NEAR(cases[i].value, cases[i].wanted, 0.01) << "case " << i;
}

TEST(Fanfare, tells_only_what_has_grown) {
	EXPECT_EQ(Fanfare::stat_lines({100, 10, 5}, {100, 12, 5}), std::vector<std::string>{"공격 10 → 12"});
	EXPECT_EQ(Fanfare::stat_lines({100, 10, 5}, {110, 12, 6}).size(), 3u);
	EXPECT_TRUE(Fanfare::stat_lines({1, 2, 3}, {1, 2, 3}).empty());
}

TEST(Fanfare, finds_room_on_every_screen) {
	struct { Vec2 viewport; Rect safe; double scale; Rect wanted; } cases[] = {
		{{1280, 720}, {}, 1, {360, 173.6, 560, 200}},
		{{640, 360}, {}, 0.75, {151.04, 61.8, 337.92, 150}},
		{{390, 844}, {0, 44, 390, 760}, 1, {14, 232.8, 362, 200}},
	};
	for (auto& c : cases) {
		Rect box = Fanfare::layout(c.viewport, c.safe, c.scale);
		EXPECT_LT(glm::distance(box.at, c.wanted.at) + glm::distance(box.size, c.wanted.size), 0.01) << c.viewport.x << ": " << box.at.x << " " << box.at.y << " " << box.size.x << " " << box.size.y;
	}
}
