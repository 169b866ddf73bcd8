#include "screens/hud/screen_guide.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(ScreenGuide, points_from_the_edge_to_what_is_out_of_sight) {
	Vec2 screen{1280, 720};
	struct { double yaw; Vec2 way; bool in_sight; Vec2 side; } cases[] = {  // yaw 0 looks toward -z
		{0, {0, -100}, true, {0, 0}},
		{0, {100, -10}, false, {1, 0}},
		{0, {-100, -10}, false, {-1, 0}},
		{0, {0, 100}, false, {0, 1}},              // the place is behind the player, so the arrow is at the lower edge
		{0, {-60, 80}, false, {-0.6, 0.8}},        // behind to the left
		{std::acos(-1) / 2, {-100, 0}, true, {0, 0}},
		{std::acos(-1) / 2, {0, -100}, false, {1, 0}},
	};
	for (auto& c : cases) {
		auto [point, behind] = ScreenGuide::project(screen, c.yaw, c.way);
		auto pose = ScreenGuide::place(screen, {}, 1, point, behind);
		EXPECT_EQ(!pose.clamped, c.in_sight) << c.way.x << " " << c.way.y;
		if (c.in_sight) continue;
		EXPECT_GT(glm::dot(Vec2{std::cos(pose.angle), std::sin(pose.angle)}, c.side), 0.7) << c.way.x << " " << c.way.y;
		EXPECT_TRUE(Rect(48, 48, 1184.1, 538.1).contains(pose.at));
	}
}

TEST(ScreenGuide, keeps_the_arrow_off_plates) {
	const std::vector<Rect> plates{{1070, 200, 200, 140}, {900, 250, 170, 100}, {0, 0, 300, 720}};
	struct { Vec2 edge, at; } cases[] = {
		{{1200, 600}, {1200, 600}},
		{{1232, 360}, {865, 360}},   // from one plate onto the next, and past that
		{{48, 360}, {335, 360}},
	};
	for (auto [edge, at] : cases) EXPECT_LT(glm::distance(ScreenGuide::beside(plates, edge, {640, 360}, 35), at), 2) << edge.x;
	EXPECT_EQ(ScreenGuide::beside({{{0, 0}, {1280, 720}}}, {48, 360}, {640, 360}, 35), (Vec2{48, 360}));
}

TEST(ScreenGuide, nobody_mistakes_a_corner_of_the_arrow_for_its_tip) {
	for (double turn = 0; turn < TAU; turn += 0.5) {
		const auto edge = ScreenGuide::arrow({{640, 360}, turn}, 22);
		double     tail = 0, wide = 0;
		for (Vec2 corner : edge) {
			const Vec2 way = corner - edge[0], ahead{std::cos(turn), std::sin(turn)};
			tail = std::max(tail, -glm::dot(way, ahead));
			wide = std::max(wide, 2 * std::abs(way.x * ahead.y - way.y * ahead.x));
		}
		EXPECT_GT(tail, 2 * wide) << turn;
	}
}

TEST(ScreenGuide, pops_up_and_fades) {
	struct { double age, scale, alpha; } cases[] = {{0, 0.8, 1}, {0.11, 1.045, 1}, {0.22, 1.08, 1}, {0.44, 1.04, 1}, {0.66, 1, 1}, {1.76, 1, 0.5}, {2.2, 1, 0}};
	for (auto& c : cases) {
		EXPECT_NEAR(ScreenGuide::popup_scale(c.age), c.scale, 1e-9) << c.age;
		EXPECT_NEAR(ScreenGuide::popup_alpha(c.age), c.alpha, 1e-9) << c.age;
	}
}
