// Who is struck, and from how far.
#include "rules/combat/aim.h"
#include "rules/combat/plunge.h"
#include "rules/gear/weapons.h"

#include <gtest/gtest.h>

TEST(Weapon, tells_blades_from_bows) {
	EXPECT_TRUE(weapon("bow").shoots());
	EXPECT_FALSE(weapon("spear").shoots());
	EXPECT_EQ(weapon("bow").range(), 13);
	EXPECT_EQ(weapon("dagger").range(), 2.3);
	EXPECT_EQ(weapon("teapot").reach, 2.6);
	struct { const char* shape; double budget; } cases[] = {{"none", 1}, {"sword", 1.75}, {"spear", 1.8}, {"greatsword", 2.5}, {"axe", 2.4}, {"pick", 1.7}};
	for (auto [shape, budget] : cases) EXPECT_DOUBLE_EQ(weapon(shape).cleave_budget(), budget) << shape;
}

TEST(Aim, needs_reach_height_and_facing) {
	Vec3 ahead{0, 0, -1};
	EXPECT_TRUE(Aim::can_hit(Vec3{0}, {0, 3, -3.2}, ahead));
	EXPECT_FALSE(Aim::can_hit(Vec3{0}, {0, 3.1, -1}, ahead));
	EXPECT_FALSE(Aim::can_hit(Vec3{0}, {0, 0, 2}, ahead));
	EXPECT_FALSE(Aim::can_hit(Vec3{0}, {0, 0, -2}, {0, 1, 0}));
	EXPECT_TRUE(Aim::can_hit(Vec3{0}, {0.01, 0, 0.01}, Vec3{0}));
	EXPECT_TRUE(Aim::can_hit(Vec3{0}, {2, 0, -2}, ahead, 3.2, 0.7));
	EXPECT_FALSE(Aim::can_hit(Vec3{0}, {2, 0, -1.9}, ahead, 3.2, 0.72));
}

TEST(Plunge, strikes_harder_from_higher) {
	struct { double fall, mult, radius, level; } cases[] = {
		{1.19, 1, 2.3785, 0}, {1.2, 1.3, 2.38, 0.4}, {5, 1.8133, 2.95, 0.6111}, {12, 2.3659, 4, 1}, {20, 2.3659, 4, 1}};
	for (auto [fall, mult, radius, level] : cases) {
		EXPECT_NEAR(Plunge::multiplier(fall), mult, 1e-4) << fall;
		EXPECT_NEAR(Plunge::radius(fall), radius, 1e-4) << fall;
		EXPECT_NEAR(Plunge::impact_level(fall), level, 1e-4) << fall;
	}
	EXPECT_EQ(Plunge::damage(100, 5), 181);
	EXPECT_EQ(Plunge::damage(0, 5), 1);
	EXPECT_EQ(Plunge::shout(7), "쿵! 내리꽂기!");
	EXPECT_EQ(Plunge::shout(7.03), "하늘에서 내리꽂기!!");
}
