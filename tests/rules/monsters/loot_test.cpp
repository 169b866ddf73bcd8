#include <gtest/gtest.h>
#include "rules/monsters/loot.h"

TEST(Loot, rolls_each_row_by_itself) {
	Monster king;
	king.id = "king";
	king.boss = true;  // a boss pays what its record says, whatever its level
	king.drops = {{"crown", 0, {1, 9}}, {"", 1}, {"ear", 2.5, {4, 4}}};
	Monster generous = king;
	generous.drops[0].chance = 1;

	int64_t more = 0;
	for (int kill = 0; kill < 400; ++kill) {
		const Reward reward = Loot::roll(king, kill, 12345);
		const int64_t ears = reward.items.get("ear");
		EXPECT_TRUE(reward.items.size() == 1 && (ears == 8 || ears == 12)) << ears;
		EXPECT_EQ(Loot::roll(generous, kill, 12345).items.get("ear"), ears);
		more += ears == 12;
	}
	EXPECT_NEAR(static_cast<double>(more) / 400, 0.5, 0.1);
}
