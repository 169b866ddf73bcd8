#include "rules/combat/combat.h"

#include "rules/content/records.h"

#include <gtest/gtest.h>

TEST(Combat, every_blow_counts_for_something) {
	EXPECT_EQ(Combat::player_attack(1), 8);
	EXPECT_EQ(Combat::player_attack(0, 0, -5), 1);
	EXPECT_EQ(Combat::player_defense(1), 0);
	EXPECT_EQ(Combat::mitigate(0, 0), 1);
	EXPECT_EQ(Combat::mitigate(100, 250), 50);
	Monster wolf;
	wolf.atk = 20, wolf.level = 5;
	EXPECT_EQ(Combat::monster_damage(wolf, 251, 0, 0), 22);
	EXPECT_EQ(Combat::monster_damage(wolf, 251), 11);
}

TEST(Combat, a_shield_stops_much_and_a_perfect_guard_all) {
	EXPECT_DOUBLE_EQ(Combat::block_ratio(0), 0.45);
	EXPECT_DOUBLE_EQ(Combat::block_ratio(120), 0.665);
	EXPECT_EQ(Combat::guarded_damage(100, 0.45), 55);
	EXPECT_EQ(Combat::guarded_damage(100, 0, true), 0);
	struct { double degrees; bool inside; } cases[] = {{0, true}, {55, true}, {60, true}, {61, false}, {180, false}};
	for (auto [degrees, inside] : cases) {
		Vec3 attacker = forward_minus_z(radians(degrees)) * 3.0 + Vec3{0, 5, 0};
		EXPECT_EQ(Combat::in_guard_arc({0, 0, -1}, attacker), inside) << degrees;
	}
	EXPECT_TRUE(Combat::in_guard_arc({0, 0, -1}, Vec3{0}));
	EXPECT_TRUE(Combat::is_backstab({0, 0, 1}, {0, 0, -2}));
	EXPECT_FALSE(Combat::is_backstab({0, 0, 1}, Vec3{0}) || Combat::is_backstab({0, 0, 1}, {2, 0, 0}));
}

TEST(Combat, swings_fit_their_interval) {
	EXPECT_EQ(Combat::attack_interval("sword", 113), Combat::attack_interval("sword", 200));
	EXPECT_DOUBLE_EQ(Combat::swing_profile("greatsword", 0.5).time, 0.425);
	EXPECT_DOUBLE_EQ(Combat::swing_profile("dagger", 0.05).time, 0.08);
	EXPECT_EQ(Combat::swing_profile("teapot").style, "slash");
	EXPECT_EQ(Combat::swing_profile("none").style, "punch");
	EXPECT_NEAR(Combat::shape_power("teapot"), 1.1842, 1e-4);
	EXPECT_EQ(Combat::speed_label("spear"), "보통 (초당 2.2대)");
	EXPECT_EQ(Combat::speed_label("dagger"), "번개 (초당 4.2대)");
}

TEST(Combat, skills_cost_rest_and_death_costs_a_tenth_of_a_level) {
	EXPECT_EQ(Combat::skill_cooldown(100), 2);
	EXPECT_EQ(Combat::skill_cooldown(5000), 12);
	EXPECT_EQ(Combat::skill_damage(10, 100), 24);
	EXPECT_EQ(Combat::death_exp_penalty(30, 1000), 30);
	EXPECT_EQ(Combat::death_exp_penalty(3000, 1009), 100);
	EXPECT_EQ(Combat::death_exp_penalty(30, 0), 0);
}
