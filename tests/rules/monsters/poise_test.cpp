#include "rules/monsters/poise.h"

#include <gtest/gtest.h>

static Poise of(int64_t hp, int poise = 0) {
	Monster monster;
	monster.hp    = hp;
	monster.boss  = true;  // so that it has exactly the hit points of its record
	monster.poise = poise;
	return Poise(monster);
}

TEST(Poise, is_a_share_of_the_hit_points) {
	struct { int64_t hp; int poise; double max; } cases[] = {{100, 0, 35}, {10, 0, 6}, {100, 12, 12}, {100, 3, 3}, {0, 0, 6}};
	for (auto [hp, poise, max] : cases) EXPECT_EQ(of(hp, poise).max, max) << hp;
}

TEST(Poise, comes_back_in_quiet) {
	Poise poise = of(100);
	poise.hit(Poise::of_hit("sword"));
	poise.pass(1.9);
	poise.hit(Poise::of_hit("sword"));
	EXPECT_EQ(poise.left, 33);
	poise.pass(1.9);
	EXPECT_EQ(poise.left, 33);
	for (int i = 0; i < 60; i++) poise.pass(0.1);
	EXPECT_EQ(poise.ratio(), 1);
}

TEST(Poise, breaks_once_and_then_stands_firmer) {
	Poise poise = of(100);
	int   blows = 1;
	while (!poise.hit(Poise::of_hit("greatsword"))) blows++;
	EXPECT_EQ(blows, 19);
	EXPECT_FALSE(poise.hit(1000));  // only time ends it
	EXPECT_EQ(poise.damage_mult(), 1.5);
	poise.pass(3.5);
	EXPECT_TRUE(!poise.staggered() && poise.left == 35);

	struct { double wait, strength, left; } after[] = {{2.4, 10, 35}, {0.1, 10, 30}, {2.4, 10, 30}, {0.2, 10, 20}};
	for (auto [wait, strength, left] : after) {
		poise.pass(wait);
		poise.hit(strength);
		EXPECT_NEAR(poise.left, left, 1e-9) << wait;
	}
}

TEST(Poise, knows_every_weapon) {
	EXPECT_NEAR(Poise::of_parry("mace"), 5.1, 1e-9);
	EXPECT_NEAR(Poise::of_skill("sword", 100), 4.5, 1e-9);
	EXPECT_EQ(Poise::of_hit("broom"), 0.8);
	EXPECT_EQ(Poise::face("slimefield#3"), Poise::face("slimefield#3"));
}
