#include <gtest/gtest.h>
#include "rules/content/balance.h"

TEST(Balance, follows_its_tables) {
	struct { int level; double hp, reward, gold, kill_gold; } cases[] = {
		{-3, 4.5, 4.5, 1, 4.5}, {1, 4.5, 4.5, 1, 4.5}, {3, 3.85, 4.3889, 1, 8.5583}, {10, 3.2, 4, 1, 22.4}, {20, 3, 3.5, 1, 52.85},
		{50, 1.7, 2, 1, 166.6}, {67, 1.06, 1.18, 1, 235.646}, {70, 1, 1, 1.05, 242.76}, {75, 1, 1, 1.2, 328.32}, {150, 1, 1, 2.2, 1186.9}};
	for (const auto& c : cases) {
		EXPECT_NEAR(Balance::hp_mult(c.level), c.hp, 0.001) << c.level;
		EXPECT_NEAR(Balance::reward_mult(c.level), c.reward, 0.001) << c.level;
		EXPECT_NEAR(Balance::gold_mult(c.level), c.gold, 0.001) << c.level;
		EXPECT_NEAR(Balance::expected_kill_gold(c.level), c.kill_gold, 0.01) << c.level;
		EXPECT_EQ(Balance::hp_mult(c.level, true) * Balance::reward_mult(c.level, true) * Balance::gold_mult(c.level, true), 1);
	}
}

TEST(Balance, pays_the_fraction_by_the_roll) {
	struct { double chance; int level; bool boss; double roll; int64_t batches; } cases[] = {
		{0.5, 1, false, 0.24, 3}, {0.5, 1, false, 0.25, 2}, {0.5, 1, true, 0.4, 1}, {0.5, 1, true, 0.5, 0}, {-1, 1, false, 0, 0}, {2, 70, false, 0, 2}};
	for (const auto& c : cases) EXPECT_EQ(Balance::drop_batches(c.chance, c.level, c.boss, c.roll), c.batches) << c.chance;
}
