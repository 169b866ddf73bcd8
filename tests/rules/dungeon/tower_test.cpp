#include <gtest/gtest.h>
#include "rules/dungeon/tower.h"

namespace {

Monster monster(const char* id, int level, bool boss = false) {
	Monster monster;
	monster.id = id;
	monster.level = level;
	monster.boss = boss;
	return monster;
}

}  // namespace

TEST(Tower, fills_each_floor_with_its_level) {
	struct { int floor, count; } cases[] = {{-5, 3}, {9, 3}, {10, 4}, {69, 9}, {70, 10}, {250, 10}};
	for (auto [floor, count] : cases) EXPECT_EQ(Tower::mob_count(floor), count) << floor;

	Table<Monster> monsters;
	monsters.replace({monster("far", 60), monster("b", 12), monster("a", 8), monster("king", 11, true)});
	std::vector<std::string> tenth = Tower::mobs_for(10, monsters);
	ASSERT_EQ(tenth.size(), 4u);
	EXPECT_EQ(tenth[0], "king");
	for (size_t i = 1; i < 4; i++) EXPECT_TRUE(tenth[i] == "a" || tenth[i] == "b");
	EXPECT_EQ(Tower::mobs_for(100, monsters)[1], "far");
	monsters.replace({});
	EXPECT_TRUE(Tower::mobs_for(10, monsters).empty());
}

TEST(Tower, stands_its_monsters_in_a_ring) {
	std::vector<Vec2> spots = Tower::spawn_spots(1, 3);
	const Vec2 expected[] = {{2.16, -8.90}, {8.13, 5.55}, {-9.26, 4.77}};
	for (size_t i = 0; i < 3; i++) EXPECT_NEAR(glm::distance(spots[i], expected[i]), 0, 0.01) << i;
}

TEST(Tower, pays_by_the_floor) {
	struct { int floor, bonus; const char* text; } cases[] = {{7, 1, "+280골드 / +84 EXP"}, {10, 1, "+1200골드 / +120 EXP / potion_large x2"}, {100, 2, "+24000골드 / +2400 EXP / mythic_ore x1"}};
	for (auto& c : cases) EXPECT_EQ(Tower::reward_text(Tower::reward_of(c.floor, c.bonus), {}), c.text);
}

TEST(Tower, remembers_a_run) {
	Character who;
	CharacterState& state = who.state;
	EXPECT_EQ(Tower::can_enter(who, {true, true, true}).reason, "감옥에서는 타워에 못 간다. 먼저 풀려나야 해.");
	EXPECT_EQ(Tower::can_enter(who, {}).reason, "타워 입장권이 있어야 해! 마을 상인 아저씨가 팔아.");
	who.inventory.add(Tower::TICKET);
	EXPECT_TRUE(Tower::can_enter(who, {}).ok);
	EXPECT_EQ(Tower::return_point(state, {1, 2, 3}), (Vec3{1, 2, 3}));
	Tower::set_return(state, {1.234, -5.678, 9});
	Tower::set_floor(state, 1);
	EXPECT_EQ(Tower::can_enter(who, {}).reason, "이미 타워 안에 있어!");
	EXPECT_TRUE(Tower::note_best(state, 4));
	EXPECT_FALSE(Tower::note_best(state, 4));
	EXPECT_NEAR(Tower::return_point(state, Vec3{0}).y, -5.68, 1e-9);
	state.flags.set("tower_ret_z", 1e300);  // a damaged save
	EXPECT_EQ(Tower::return_point(state, {1, 2, 3}), (Vec3{1, 2, 3}));
	Tower::clear_run(state);
	EXPECT_EQ(Tower::active_floor(state), 0);
	EXPECT_EQ(state.flags.size(), 1u);
	EXPECT_EQ(Tower::best(state), 4);
}
