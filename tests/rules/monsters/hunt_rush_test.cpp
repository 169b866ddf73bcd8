#include "rules/monsters/hunt_rush.h"

#include <gtest/gtest.h>

TEST(HuntRush, lasts_while_kills_follow_closely) {
	HuntRush rush;
	EXPECT_FALSE(rush.alive(0));
	for (double at : {0.0, 9.0, 19.0}) rush.bump(at);
	EXPECT_EQ(rush.n, 3);
	EXPECT_EQ(rush.left_ratio(21.5), 0.75);
	EXPECT_EQ(rush.left_ratio(29.1), 0);
	rush.bump(29.1);
	EXPECT_EQ(rush.n, 1);
	EXPECT_EQ(rush.best, 3);
	rush.end();
	EXPECT_TRUE(rush.n == 0 && rush.best == 3);
}

TEST(HuntRush, pays_by_steps) {
	struct { int n; double mult; bool step; } cases[] = {{4, 1, false}, {5, 1.1, true}, {9, 1.1, false}, {10, 1.2, true}, {49, 1.3, false}, {50, 1.5, true}, {500, 1.5, false}};
	for (auto [n, mult, step] : cases) {
		HuntRush rush{n, 0, n};
		EXPECT_EQ(rush.mult(), mult) << n;
		EXPECT_EQ(rush.is_step(), step) << n;
	}
	EXPECT_EQ((HuntRush{20, 0, 20}).cheer(), "연속 20마리! 경험치·돈 +30%");
}
