#include "rules/feel/motes.h"

#include <gtest/gtest.h>

TEST(Motes, are_as_many_as_the_reward_is_worth) {
	struct { int64_t gold, exp; double juice; bool light; int count; } cases[] = {
		{0, 10, 1, false, 2}, {300, 50, 1, false, 5}, {1000, 1000, 1, false, 8}, {1000, 1000, 1, true, 4},
		{0, 0, 1, false, 0},  {500, 0, 0, false, 0},  {-900, 10, 1, false, 2},   {INT64_MAX, INT64_MAX, 1, false, 8},
	};
	for (auto& c : cases) EXPECT_EQ(Motes::count(c.gold, c.exp, c.juice, c.light), c.count) << c.gold << " " << c.exp;
}

TEST(Motes, are_planned_alike_on_every_machine) {
	struct { double delay, angle; bool gold; } wanted[] = {{0.056, 0.00733, true}, {0.018, 2.6603, true}, {0.041, 3.84719 - TAU, false}};
	auto motes = Motes::plan("mote_1", 3);
	ASSERT_EQ(motes.size(), 3u);
	for (size_t i = 0; i < 3; i++) {
		EXPECT_NEAR(motes[i].delay, wanted[i].delay, 1e-9) << i;
		EXPECT_NEAR(std::atan2(motes[i].dir.z, motes[i].dir.x), wanted[i].angle, 1e-4) << i;
		EXPECT_EQ(motes[i].gold, wanted[i].gold) << i;
	}
}

TEST(Motes, hop_out_and_end_in_their_target) {
	const Motes::Mote mote{{1, 0, 0}, 0.05, true};
	const Vec3        start{0, 0, 0}, target{10, 1, 0};
	auto              at = [&](double t) { return Motes::pos_at(start, target, mote, mote.delay + t); };
	EXPECT_LT(glm::distance(at(0), start), 1e-9);
	EXPECT_LT(glm::distance(at(0.22), Vec3{1.1, 0.95, 0}), 1e-9);
	EXPECT_LT(glm::distance(at(0.74), target), 1e-9);

	struct { double t, scale; } scales[] = {{-0.01, 0}, {0, 0}, {0.044, 0.5}, {0.1, 1}, {0.7399999, 0.55}, {0.7400001, 0}};
	for (auto [t, scale] : scales) EXPECT_NEAR(Motes::scale_at(mote, mote.delay + t), scale, 1e-5) << t;
	EXPECT_FALSE(Motes::done(mote, 0));
	EXPECT_TRUE(Motes::done(mote, 0.8));
}
