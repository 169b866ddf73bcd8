#include "rules/home/building.h"

#include <gtest/gtest.h>

using Building::Cell;

static int count(const Building::Blocks& blocks, std::string_view kind) {
	int found = 0;
	for (const auto& block : Building::placed(blocks)) found += block.kind->id == kind;
	return found;
}

TEST(Building, refuses_in_this_order) {
	Land land;
	const auto& plank = Building::kind_by_id("plank");
	struct { Cell cell; const char* reason; } cases[] = {
		{{0, 8, 0}, "내 땅 밖에는 못 지어."}, {{9, 0, 0}, "내 땅 밖에는 못 지어."}, {{0, 0, -10}, "내 땅 밖에는 못 지어."}, {{0, -1, 0}, "내 땅 밖에는 못 지어."},
		{{-9, 0, 8}, ""}, {{8, 7, -9}, ""}, {{-9, 0, 8}, "거긴 이미 블록이 있어."}};
	for (auto& [cell, reason] : cases) EXPECT_EQ(Building::place(land, cell, plank).reason, reason) << Building::key_of(cell);

	land.crops["1,1"] = {"bean_seed"};
	EXPECT_EQ(Building::place(land, {1, 0, 1}, plank).reason, "여긴 이미 심었어.");
	EXPECT_TRUE(Building::place(land, {1, 1, 1}, plank));  // a roof over the field is fine
	for (int i = 0; land.blocks.size() < 900; i++) land.blocks[std::to_string(i)] = "plank";
	EXPECT_EQ(Building::place(land, {3, 3, 3}, plank).reason, "블록을 너무 많이 썼어 (900개까지).");
	EXPECT_EQ(Building::remove(land, {3, 3, 3}).reason, "거긴 부술 게 없어.");
	EXPECT_STREQ(Building::remove(land, {-9, 0, 8}).block.kind->id, "plank");
}

TEST(Building, keeps_turns_only_of_what_turns) {
	struct { const char* kind; int rot; const char* stored; } cases[] = {
		{"table", 3, "table"}, {"bed", 5, "bed@1"}, {"bed", 4, "bed"}, {"door", -1, "door@3"}, {"castle", 2, "plank"}};
	for (auto& [kind, rot, stored] : cases) {
		Land land;
		Building::place(land, {}, Building::kind_by_id(kind), rot);
		EXPECT_EQ(land.blocks.get("0,0,0"), stored);
	}
}

TEST(Building, reads_whatever_a_save_holds) {
	const Building::Blocks blocks = {{"0,0,0", "castle"}, {"1,2,3", "bed@-99999999999999999999"}, {"1,2", "plank"}, {"1,2,3,4", "plank"},
	                                 {"99,0,0", "plank"}, {"0,0,99999999999", "plank"}, {"", ""}, {" 1,0,0", "plank"}, {"2,0,0", ""}};
	EXPECT_EQ(Building::placed(blocks).size(), 3u);
	Building::Blocks many;
	for (int i = 0; i < 10000; i++) many[Building::key_of({i % 18 - 9, i / 18 % 8, i / 144 - 9})] = "log";
	EXPECT_EQ(Building::placed(many).size(), 900u);
}

TEST(Building, draws_its_houses) {
	struct { const char* id; int blocks, floor, wall, roof; } cases[] = {{"hut", 85, 25, 26, 25}, {"cabin", 173, 49, 66, 49}, {"stone", 232, 63, 106, 54}};
	for (const auto& c : cases)
		for (int rot = 0; rot < 4; rot++) {
			const auto& house  = Building::blueprint_by_id(c.id);
			const auto  blocks = Building::blueprint_blocks(house, rot);
			EXPECT_EQ(blocks.size(), size_t(c.blocks)) << c.id << rot;
			EXPECT_EQ(count(blocks, house.floor), c.floor) << c.id << rot;
			EXPECT_EQ(count(blocks, house.wall), c.wall) << c.id << rot;
			EXPECT_EQ(count(blocks, house.roof), c.roof) << c.id << rot;
			EXPECT_EQ(count(blocks, "glass"), 4) << c.id << rot;
		}
	const auto hut = Building::blueprint_blocks(Building::blueprint_by_id("hut"));
	struct { const char* cell; const char* value; } hut_cells[] = {{"0,1,2", "door@2"}, {"0,2,2", ""}, {"-2,2,-1", "glass"}, {"1,1,0", "chair@2"}, {"0,5,0", "thatch"}, {"0,4,0", ""}};
	for (auto& [cell, value] : hut_cells) EXPECT_EQ(hut.get(cell), value) << cell;
	EXPECT_EQ(Building::blueprint_blocks(Building::blueprint_by_id("hut"), 1).get("-2,1,0"), "door@3");  // to the west
}

TEST(Building, takes_a_house_back_but_not_what_changed) {
	Land        land;
	const auto& hut  = Building::blueprint_by_id("hut");
	const auto  done = Building::blueprint_place(land, hut, 1);
	EXPECT_EQ(done.keys.size(), 85u);
	EXPECT_EQ(Building::blueprint_place(land, Building::blueprint_by_id("cabin")).reason, "거기엔 이미 지은 게 있어. 빈 자리에서 해 봐 (31칸 겹침).");
	land.blocks["2,1,2"] = "stone";
	land.blocks["8,0,8"] = "plank";
	EXPECT_EQ(Building::blueprint_undo(land, done.keys, hut, 1), 84);
	EXPECT_EQ(land.blocks.size(), 2u);

	land.blocks.clear();
	for (int i = 0; i < 816; i++) land.blocks[std::to_string(i)] = "plank";
	EXPECT_EQ(Building::blueprint_place(land, hut).reason, "블록을 너무 많이 썼어 (900개까지). 조금 부수고 다시 해 봐.");
	land.blocks.erase("0");
	EXPECT_TRUE(Building::blueprint_place(land, hut));
}

TEST(Building, lets_one_arrive_at_the_door) {
	auto hut = Building::blueprint_blocks(Building::blueprint_by_id("hut"));
	auto expect = [&](const Building::Blocks& blocks, Cell cell, double yaw, double lift) {
		const auto arrival = Building::arrival_cell(blocks);
		EXPECT_EQ(arrival.cell, cell) << Building::key_of(arrival.cell);
		EXPECT_DOUBLE_EQ(arrival.yaw, yaw);
		EXPECT_EQ(arrival.lift, lift);
	};
	expect({}, {0, 0, 0}, 0, 0);
	expect(hut, {0, 1, 3}, PI, 1);  // on the step
	hut["0,1,3"] = "fence";
	expect(hut, {0, 1, 0}, 0, 1);
	expect({{"0,1,2", "door"}, {"-1,1,3", "door@1"}}, {0, 1, 3}, -PI / 2, 1);  // the first by text
	expect({{"0,1,0", "door@3"}}, {-1, 1, 0}, PI / 2, 1);
	expect({{"0,2,0", "plank"}, {"5,0,5", "plank"}}, {-1, 1, -1}, 0, 0);
}

TEST(Building, walks_through_the_palette) {
	const auto kinds = Building::kinds();
	const int  last  = int(kinds.size()) - 1;
	EXPECT_EQ(Building::wrapped(-1), last);
	EXPECT_EQ(Building::wrapped(last + 1), 0);
	std::vector<std::string_view> seen;
	for (int pick = 0; seen.empty() || (pick != 0 && seen.size() < 9); pick = Building::next_category(pick)) seen.push_back(kinds[size_t(pick)].category);
	EXPECT_EQ(seen, (std::vector<std::string_view>{"wall", "furniture", "decor"})) << "each once, and round again";
	EXPECT_STREQ(kinds[size_t(Building::next_category(1))].id, "bed") << "from the middle of the walls, too";
	EXPECT_EQ(Building::next_category(-1), 0);
}
