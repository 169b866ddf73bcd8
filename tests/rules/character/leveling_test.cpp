#include <gtest/gtest.h>
#include "rules/character/buffs.h"
#include "rules/character/leveling.h"
#include "rules/character/vitals.h"

TEST(Leveling, needs_more_each_level) {
	struct { int level; int64_t need; } cases[] = {{0, 0}, {1, 47}, {2, 133}, {3, 265}, {4, 448}, {5, 689}, {64, 126728}, {99, 314319}, {100, 0}};
	for (const auto& c : cases) EXPECT_EQ(Leveling::exp_to_next(c.level), c.need) << c.level;
	EXPECT_GT(Leveling::exp_to_next(100, Leveling::UNLIMITED_LEVEL), 314319);
	EXPECT_EQ(Leveling::total_exp_for(5), 893);
}

TEST(Leveling, banks_what_is_too_much) {
	CharacterState state;
	state.level = 99;
	const LevelGain gain = Leveling::gain_exp(state, 1'000'000, Leveling::MAX_LEVEL);
	EXPECT_EQ(gain.to, 100);
	EXPECT_EQ(state.exp, 0);
	EXPECT_EQ(state.flags.number("over_exp"), 1'000'000 - 314319);
	Leveling::gain_exp(state, INT64_MAX, Leveling::MAX_LEVEL);
	EXPECT_EQ(state.flags.number("over_exp"), INT64_MAX);
	state.level = 500;  // a level that only the owner may have; this character isn't the owner any more
	EXPECT_EQ(Leveling::gain_exp(state, 1, Leveling::MAX_LEVEL).levels, -400);
}

TEST(Leveling, kills_teach_by_difficulty_and_distance) {
	struct { int monster, difficulty; bool boss; int player; int64_t exp; } cases[] = {
		{1, 1, false, 1, 18}, {10, 1, false, 10, 102}, {20, 3, false, 20, 673}, {20, 1, false, 30, 118}, {20, 1, false, 28, 210}, {1, 77, false, 60, 1}, {1, 1, true, 1, 32}};
	for (const auto& c : cases) {
		Monster monster;
		monster.level = c.monster;
		monster.difficulty = c.difficulty;
		monster.boss = c.boss;
		EXPECT_EQ(Leveling::monster_exp(monster, c.player), c.exp) << c.monster << " by " << c.player;
	}
}

TEST(Vitals, stay_in_bounds) {
	struct { int level; double growth; int64_t hp; } cases[] = {{-5, 1, 60}, {1, 1, 60}, {10, 1.2, 223}, {100, 1, 1446}, {1, -2, 6}};
	for (const auto& c : cases) EXPECT_EQ(Vitals::max_hp(c.level, c.growth), c.hp);
	EXPECT_EQ(Vitals::apply_damage(10, -5), 10);
	EXPECT_EQ(Vitals::apply_damage(10, INT64_MAX), 0);
	EXPECT_EQ(Vitals::apply_heal(10, INT64_MAX, 60), 60);
	EXPECT_EQ(Vitals::apply_heal(10, -9, 60), 10);
	EXPECT_TRUE(Vitals::is_low_hp(20, 100));
	EXPECT_FALSE(Vitals::is_low_hp(21, 100));
	EXPECT_FALSE(Vitals::is_low_hp(0, 100));
}

TEST(Buffs, take_the_longer_time) {
	Buffs buffs;
	int changes = 0;
	buffs.changed.connect([&] { ++changes; });
	EXPECT_FALSE(buffs.add("hunger"));
	for (const auto& [given, left] : {std::pair{0.0, 120.0}, {50.0, 120.0}, {200.0, 200.0}}) {
		buffs.add("strength", given);
		EXPECT_EQ(buffs.remain("strength"), left);
	}
	buffs.add("battle");
	buffs.add("upset", 10);
	EXPECT_DOUBLE_EQ(buffs.bonus("atk"), 0.45);
	buffs.tick(8);
	EXPECT_EQ(buffs.line(), "[힘] 192초  [배탈] 2초");
	EXPECT_EQ(changes, 6);
	EXPECT_EQ(buffs.cure_bad(), 1);
	EXPECT_EQ(buffs.cure_bad(), 0);
}

TEST(Buffs, tick_every_three_seconds_of_being_there) {
	Buffs buffs;
	EXPECT_EQ(buffs.tick(5).heal, 0);  // nothing is active, so no time is counted
	buffs.add("full");
	EXPECT_EQ(buffs.tick(2.9).heal, 0);
	EXPECT_EQ(buffs.tick(2.9).heal, 0.03);
	EXPECT_EQ(buffs.tick(2.9).heal, 0);  // the 2.8 s beyond the last three seconds weren't carried on
}
