#include "rules/monsters/mob_ai.h"

#include <gtest/gtest.h>

static Monster monster(const char* ai, double range = 8) {
	Monster monster;
	monster.ai    = ai;
	monster.range = range;
	return monster;
}

TEST(MobAi, keeps_its_distance) {
	struct { const char* ai; double range, far, near, tell; } cases[] = {
		{"melee", 8, 2.2, 0, 0.5},     {"boss", 8, 2.2, 0, 0.5},     {"", 8, 2.2, 0, 0.5},       {"charger", 8, 2.2, 0, 0.9},
		{"ranged", 2, 4, 2.6, 0.7},    {"ranged", 8, 8, 3.6, 0.7},   {"ranged", 20, 11, 4.95, 0.7}, {"summoner", 6, 6, 2.7, 1.0}};
	for (auto& c : cases) {
		Monster who = monster(c.ai, c.range);
		EXPECT_DOUBLE_EQ(MobAi::attack_range(who), c.far) << c.ai;
		EXPECT_DOUBLE_EQ(MobAi::min_range(who), c.near) << c.ai;
		EXPECT_EQ(MobAi::tell_time(who, 0.5), c.tell) << c.ai;
		EXPECT_EQ(MobAi::move_intent(who, c.far + 0.01), 1);
		EXPECT_EQ(MobAi::move_intent(who, c.far), 0);
		EXPECT_EQ(MobAi::move_intent(who, 0.1), c.near > 0 ? -1 : 0);
	}
}

TEST(MobAi, bolts_never_overshoot) {
	Vec3 goal{3, 4, 0};
	EXPECT_EQ(MobAi::bolt_step(Vec3{0}, goal, 2.5, 1), (Vec3{1.5, 2, 0}));
	EXPECT_EQ(MobAi::bolt_step({3, 3.9, 0}, goal, 14, 1 / 60.0), goal);
	EXPECT_EQ(MobAi::bolt_step(goal, goal, 0, 0), goal);
	EXPECT_TRUE(MobAi::bolt_hits({3, 3.1, 0}, goal) && !MobAi::bolt_hits({3, 3, 0}, goal));
	EXPECT_TRUE(MobAi::bolt_expired(2.5) && !MobAi::bolt_expired(2.49));
}

TEST(MobAi, charges_from_the_right_distance) {
	struct { double distance, wait; bool ready; } cases[] = {{4.99, 0, false}, {5, 0, true}, {12, 0, true}, {12.01, 0, false}, {8, 0.1, false}};
	for (auto [distance, wait, ready] : cases) EXPECT_EQ(MobAi::charge_ready(monster("charger"), distance, wait), ready) << distance;
	EXPECT_FALSE(MobAi::charge_ready(monster("melee"), 8, 0));
	EXPECT_EQ(MobAi::charge_dir({1, 9, 1}, {1, 0, 1}), (Vec3{0, 0, 1}));
	EXPECT_EQ(MobAi::charge_dir({1, 9, 1}, {5, 0, 1}), (Vec3{1, 0, 0}));
	EXPECT_TRUE(MobAi::charge_hits({0, 9, 0}, {1.3, 0, 0}));
}

TEST(MobAi, calls_as_many_as_it_may) {
	Monster who = monster("summoner");
	who.summons    = "bat";
	who.summon_max = 9;
	EXPECT_TRUE(MobAi::summon_ready(who, 3, 0));
	EXPECT_FALSE(MobAi::summon_ready(who, 4, 0) || MobAi::summon_ready(who, 0, 1));
	Vec3 spot = MobAi::summon_spot({1, 2, 3}, 4, 3);
	EXPECT_NEAR(spot.x, 1 + 3.2 * std::cos(TAU / 3), 1e-9);
	EXPECT_EQ(MobAi::summon_spot(Vec3{0}, 5, 0), (Vec3{3.2, 0, 0}));
	who.ai = "ranged";
	EXPECT_EQ(MobAi::summon_id(who), "");
}
