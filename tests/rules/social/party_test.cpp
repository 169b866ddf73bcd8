#include <gtest/gtest.h>
#include "rules/social/party.h"

TEST(Party, has_room_for_six) {
	Party party;
	EXPECT_FALSE(party.add_member(0));
	for (int peer = 1; peer <= 5; peer++) EXPECT_TRUE(party.add_member(peer));
	EXPECT_FALSE(party.add_member(6));
	party.remove_member(3);
	EXPECT_FALSE(party.add_member(5));  // is in already
	EXPECT_TRUE(party.add_member(6));
}

TEST(Party, shares_by_level_and_damage) {
	struct { std::vector<int> levels; std::vector<double> damages; std::vector<double> weights; } cases[] = {
		{{}, {}, {}}, {{7}, {}, {1}}, {{10, 10}, {}, {0.5, 0.5}}, {{10, 30}, {100}, {0.4, 0.6}},
		{{10, 20, 30}, {0, 0, 600}, {0.1333, 0.2667, 0.6}}, {{-5, 1}, {0, -3}, {0.5, 0.5}}};
	for (auto& c : cases) {
		const auto weights = Party::share_weights(c.levels, c.damages);
		ASSERT_EQ(weights.size(), c.weights.size());
		for (size_t i = 0; i < weights.size(); i++) EXPECT_NEAR(weights[i], c.weights[i], 0.0001);
	}
	EXPECT_DOUBLE_EQ(Party::award_mult(0.5, 2, 10, 10), 0.625);
	EXPECT_EQ(Party::exp_award(0, 1, 2, 5, 5), 0);
	EXPECT_EQ(Party::exp_award(1, 0.01, 2, 1, 30), 1);
}

TEST(Party, carries_nobody_far) {
	struct { int mine, monster; double cap; } cases[] = {{30, 10, 1}, {10, 15, 1}, {10, 16, 0.93}, {10, 25, 0.30}, {10, 26, 0.15}};
	for (auto& c : cases) EXPECT_NEAR(Party::carry_cap(c.mine, c.monster), c.cap, 1e-9) << c.monster;
	struct { double ago, distance; bool shares; } helped[] = {{10, 40, true}, {10.01, 5, false}, {-0.1, 5, false}, {1, 40.1, false}};
	for (auto& c : helped) EXPECT_EQ(Party::eligible(c.ago, c.distance), c.shares);
	EXPECT_EQ(Party::gap_warning({1, 21}), "");
	EXPECT_NE(Party::gap_warning({22, 1}), "");
	EXPECT_EQ(Party::bonus_label(1), "");
	EXPECT_EQ(Party::bonus_label(9), "같이 사냥 x1.75");
}
