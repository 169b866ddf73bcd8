#include "rules/dungeon/dungeon.h"

#include <gtest/gtest.h>

#include "rules/content/game_data.h"

namespace {

DungeonDef cave() {
	DungeonDef def;
	def.id         = "abc";
	def.mobs       = {"A", "B"};
	def.boss       = "C";
	def.boss_kills = 2;
	return def;
}

}  // namespace

TEST(Dungeon, cuts_its_walls_at_the_doors) {
	auto dungeon = lay_out_dungeon("abc", 5, Side::South);
	struct { double x, z, w, d; } expected[] = {
		{0, -7.07, 12.8, 0.8}, {6.4, 0, 0.8, 14.14},      {-4.2, 7.07, 4.4, 0.8},
		{4.2, 7.07, 4.4, 0.8}, {-6.4, -4.535, 0.8, 5.07}, {-6.4, 4.535, 0.8, 5.07},
	};
	auto walls = Dungeon::wall_segments(dungeon, 0);
	ASSERT_EQ(walls.size(), std::size(expected));
	for (size_t i = 0; i < walls.size(); i++) {
		EXPECT_NEAR(walls[i].x, expected[i].x, 1e-9) << i;
		EXPECT_NEAR(walls[i].z, expected[i].z, 1e-9) << i;
		EXPECT_NEAR(walls[i].w, expected[i].w, 1e-9) << i;
		EXPECT_NEAR(walls[i].d, expected[i].d, 1e-9) << i;
	}
}

TEST(Dungeon, fills_its_rooms_the_same_way_every_time) {
	DungeonDef def     = cave();
	auto       dungeon = lay_out_dungeon(def.id, def.rooms, Side::South);
	auto       plan    = Dungeon::spawn_plan(def, dungeon);
	struct { const char* monster; double x, z; } first[] = {
		{"A", -3.44, 0.61}, {"B", -0.38, -4.85}, {"A", -20.31, 5.39}, {"B", -27.19, 1.49}, {"A", -25.79, -3.63},
	};
	ASSERT_EQ(plan.size(), 12u);
	for (size_t i = 0; i < std::size(first); i++) {
		EXPECT_EQ(plan[i].monster, first[i].monster);
		EXPECT_NEAR(plan[i].x, first[i].x, 1e-9) << i;
		EXPECT_NEAR(plan[i].z, first[i].z, 1e-9) << i;
	}
	EXPECT_TRUE(plan.back().boss && plan.back().x == 24 && plan.back().z == 21);
	def.mobs.clear();
	EXPECT_TRUE(Dungeon::spawn_plan(def, dungeon).empty());
}

TEST(Dungeon, opens_the_boss_door_after_enough_kills_and_for_ever_after_a_clear) {
	DungeonDef     def = cave();
	CharacterState state;
	EXPECT_FALSE(Dungeon::boss_door_open(def, state));
	Dungeon::add_kill(state, def.id);
	EXPECT_EQ(Dungeon::kills_left(def, state), 1);
	EXPECT_EQ(Dungeon::add_kill(state, def.id), 2);
	EXPECT_TRUE(Dungeon::boss_door_open(def, state));
	Dungeon::mark_cleared(state, def.id);
	def.boss_kills = 99;
	EXPECT_TRUE(Dungeon::boss_door_open(def, state));

	Dungeon::mark_looted(state, def.id);
	Dungeon::refill_loot(state, def.id);
	EXPECT_FALSE(Dungeon::is_looted(state, def.id));
}

TEST(Dungeon, hides_until_its_rules_are_met) {
	DungeonDef     def = cave();
	CharacterState state;
	def.hidden = def.reveal_night = true;
	def.reveal_clear              = "first";
	EXPECT_FALSE(Dungeon::is_revealed(def, state, true));
	Dungeon::mark_cleared(state, "first");
	EXPECT_TRUE(Dungeon::is_revealed(def, state, true));
	EXPECT_FALSE(Dungeon::is_revealed(def, state, false));
}

TEST(Dungeon, sums_up_its_chest) {
	DungeonDef def;
	def.reward      = {{"X", 2}, {"X", 1}, {"", 4}, {"Y", 0}};
	def.reward_gold = -5;
	Reward reward   = Dungeon::reward_of(def);
	EXPECT_EQ(reward.items, (Counts{{"X", 3}}));
	EXPECT_EQ(reward.gold, 0);
}
