#include "screens/overlays/hit_signs.h"

#include <gtest/gtest.h>

TEST(HitArcs, point_to_whoever_struck) {
	struct { Vec3 attacker; double yaw, angle; } cases[] = {
		{{0, 0, -5}, 0, 0}, {{5, 3, 0}, 0, PI / 2}, {{-5, 0, 0}, PI / 2, 0}, {{0, 0, -5}, PI / 2, PI / 2}, {{0, 9, 0}, 1, 0}};
	for (auto& c : cases) EXPECT_NEAR(HitArcs::angle(Vec3{0}, c.attacker, c.yaw), c.angle, 1e-9) << c.attacker.x;
	EXPECT_NEAR(std::abs(HitArcs::angle(Vec3{0}, {0, 0, 5}, 0)), PI, 1e-9);
}

TEST(HitArcs, keep_the_newest_and_fade) {
	HitArcs from;
	from.add(0, 0);
	from.add(radians(10), 0.5);
	EXPECT_EQ(from.arcs.size(), 1u);
	for (int i = 1; i <= 5; i++) from.add(i * 1.1, 0.6);
	EXPECT_EQ(from.arcs.size(), 4u);
	struct { double age, alpha; } cases[] = {{-1, 0}, {0.35, 1}, {0.875, 0.5}, {1.4, 0}};
	for (auto [age, alpha] : cases) EXPECT_NEAR(HitArcs::alpha(age), alpha, 1e-9) << age;
}
