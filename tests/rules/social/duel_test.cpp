#include <gtest/gtest.h>
#include "rules/social/duel.h"

TEST(Duel, is_one_at_a_time) {
	Duel duel;
	EXPECT_EQ(duel.request("", true).reason, "결투할 상대가 없네.");
	EXPECT_TRUE(duel.request("달", true));
	EXPECT_EQ(duel.request("별", false).reason, "이미 결투 중이야.");
	EXPECT_FALSE(duel.tick(29.9));
	EXPECT_TRUE(duel.tick(0.2));
	EXPECT_FALSE(duel.accept());  // too late
	EXPECT_TRUE(duel.request("별", false));
	EXPECT_TRUE(duel.accept(150, 0));
	EXPECT_EQ(duel.me.hp, 200);
	EXPECT_EQ(duel.foe.hp, 101);
	EXPECT_FALSE(duel.tick(99));  // it runs
}

TEST(Duel, strikes_within_bounds) {
	struct { int64_t attack; int mine, theirs, damage; } cases[] = {
		{0, 5, 5, 3}, {60, 5, 5, 13}, {60, 15, 5, 17}, {132, 5, 5, 25}, {INT64_MAX, 22, 5, 37}, {0, 1, 99, 3}, {-50, 1, 1, 3}};
	for (auto& c : cases) EXPECT_EQ(Duel::pvp_damage(c.attack, c.mine, c.theirs), c.damage) << c.attack;

	Duel duel;
	EXPECT_FALSE(duel.hit(duel.me, 500));  // no duel, no harm
	duel.request("달", true), duel.accept();
	EXPECT_FALSE(duel.hit(duel.me, 500));
	EXPECT_EQ(duel.me.hp, 101 - 37);
	duel.hit(duel.me, -5);
	EXPECT_EQ(duel.me.hp, 101 - 40);
	EXPECT_EQ(duel.foe.combo, 2);
	duel.ult(duel.foe);
	EXPECT_EQ(duel.foe.combo, 0);
	EXPECT_FALSE(duel.ult(duel.me));
	EXPECT_TRUE(duel.hit(duel.me, 37));
	EXPECT_EQ(duel.me.hp, 0);
}

TEST(Duel, goes_over_three_rounds) {
	Duel duel;
	duel.serial = 1001;
	duel.request("달", true), duel.accept(1, 1);
	duel.hit(duel.me, 10);
	EXPECT_FALSE(duel.win_round(false));
	EXPECT_EQ(duel.me.hp, 101);
	EXPECT_EQ(duel.tag(), 1001 * 100 + 2);
	EXPECT_FALSE(duel.win_round(true));
	EXPECT_TRUE(duel.tick_round(60));
	EXPECT_FALSE(duel.wins_on_time());  // a draw is won by the player who was asked
	duel.hit(duel.foe, 3);
	EXPECT_TRUE(duel.wins_on_time());
	EXPECT_TRUE(duel.win_round(true));
	duel.end();
	EXPECT_EQ(duel.serial, 1001);
	EXPECT_FALSE(duel.win_round(true));

	struct { int64_t serial; int round; int64_t tag; } tags[] = {{0, 0, 1}, {-5, 150, 99}, {INT64_MAX, 3, 3}, {int64_t{1} << 40, 2, (int64_t{1} << 40) * 100 + 2}};
	for (auto& c : tags) EXPECT_EQ(Duel::round_tag(c.serial, c.round), c.tag);
}
