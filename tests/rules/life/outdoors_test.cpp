// Fishing, gathering and farming.
#include <gtest/gtest.h>
#include "rules/home/farming.h"
#include "rules/life/fishing.h"
#include "rules/life/gathering.h"

TEST(Fishing, must_be_pulled_in_time) {
	using Event = Fishing::Event;
	Random  dice(7);
	Fishing line;
	line.begin(100, dice);
	EXPECT_EQ(line.tick(101.9), Event::None);
	EXPECT_EQ(line.pull(101.9, dice).reason, "너무 일찍 당겼어! 찌가 쑥 들어갈 때 당기자.");
	EXPECT_EQ(line.line(), Fishing::Line::Idle);

	line.begin(100, dice);
	double at = 102;
	while (line.tick(at) != Event::Bite) at += 0.01;
	EXPECT_LE(at, 107.01);
	EXPECT_EQ(line.tick(at + 1.48), Event::None);
	EXPECT_FALSE(line.pull(at + 1.48, dice).item.empty());
	EXPECT_EQ(line.pull(at + 1.48, dice).reason, "놓쳤다… 다시 던져 보자.");

	line.begin(200, dice);
	line.tick(207);
	EXPECT_EQ(line.tick(209), Event::Miss);
}

TEST(Fishing, is_better_far_from_home) {
	MapSite lake;
	lake.kind = "healing";
	lake.radius = 20;
	lake.center = {240, 0, 0};
	EXPECT_TRUE(Fishing::can_fish_here({240, 50, 10.9 + 4.4}, lake));
	EXPECT_FALSE(Fishing::can_fish_here({240, 0, 10.9 + 4.6}, lake));
	struct { int x, z, tier; } cases[] = {{0, 0, 1}, {4, -4, 1}, {-5, 0, 2}, {2, 7, 2}, {0, -8, 3}};
	for (auto [x, z, tier] : cases) {
		lake.chunk = {x, z};
		EXPECT_EQ(Fishing::tier_of(lake), tier) << x;
	}
	std::string best;
	Random dice(1);
	for (int i = 0; i < 999 && best != "fish_megalodon"; i++) best = Fishing::roll(dice, 9);
	EXPECT_EQ(best, "fish_megalodon");
}

TEST(Gathering, gives_the_same_find_for_the_same_stroke) {
	struct { const char* kind; int tier; const char* seed; Counts finds; } cases[] = {
		{"ore", 1, "ore|ruined_mine|105|-230|0", {{"copper_ore", 2}}},
		{"wood", 1, "wood|rabbit_meadow|-42|310|7", {{"bark_strip", 1}}},
		{"ore", 3, "ore|ashen_volcano|105|-230|0", {{"iron_ore", 2}}}};
	for (const auto& c : cases) EXPECT_EQ(Gathering::roll(*Gathering::source(c.kind), c.tier, c.seed), c.finds) << c.seed;
	for (int i = 0; i < 2000; i++)
		for (const auto& row : Gathering::roll(*Gathering::source("ore"), 1, std::to_string(i)))
			EXPECT_TRUE(row.first == "copper_ore" || row.first == "coal_lump" || row.first == "iron_ore") << row.first;
}

TEST(Gathering, needs_the_tool_and_more_strokes_on_rich_ground) {
	const Gathering::Source& wood = *Gathering::source("wood");
	EXPECT_EQ(Gathering::blocked_reason(&wood, "pick"), "도끼를 손에 들어야 해! (가방에서 도끼를 장착)");
	EXPECT_EQ(Gathering::blocked_reason(&wood, "axe"), "");
	EXPECT_EQ(Gathering::blocked_reason(Gathering::source("cloud"), "axe"), "여기선 캘 게 없어.");
	EXPECT_EQ(Gathering::hits_needed(wood, Gathering::tier_of("ashen_volcano")), 7);
	EXPECT_EQ(Gathering::exp_of(wood, 3), 30);
	EXPECT_EQ(Gathering::swing_text(wood, 1, 5), "퍽!  (1/5)");
	EXPECT_EQ(Gathering::done_text(wood, {{"참나무", 2}}), "나무를 베었다! 참나무 x2");
}

namespace {

struct Field : Character {
	Table<Item> items;
	Land        land;

	Field() {
		inventory = {{"bean_seed", 2}, {"stone", 1}};
		Item seed, stone, bean;
		seed.id = "bean_seed", seed.name = "콩 씨앗", seed.type = "seed", seed.crop = "bean", seed.grow = 60, seed.yield = 3;
		stone.id = "stone", bean.id = "bean", bean.name = "콩";
		items.replace({seed, stone, bean});
	}
	Farming::Work plant(const char* what, int64_t now, double rate = 1) { return Farming::plant(*this, land, {-9, 8}, items[what], now, rate); }
	Farming::Work harvest(int64_t now, double rate = 1) { return Farming::harvest(*this, land, {-9, 8}, items, now, rate); }
};

}  // namespace

TEST(Farming, grows_as_fast_as_the_season_of_planting) {
	struct { double rate; int64_t seconds; } cases[] = {{1, 60}, {1.3, 46}, {0.35, 171}, {0, 1200}};
	for (auto [rate, seconds] : cases) {
		Field field;
		EXPECT_TRUE(field.plant("bean_seed", 1000, rate).ok);
		EXPECT_EQ(field.harvest(1000 + seconds - 1, 9).reason, "아직 덜 자랐어. 1초 더!") << rate;
		EXPECT_EQ(field.harvest(900).reason, fill("아직 덜 자랐어. %d초 더!", 100 + seconds));  // the computer's clock was set back after planting
		const Crop& crop = *field.land.crops.find("-9,8");
		const Item& seed = field.items["bean_seed"];
		EXPECT_EQ(Farming::stage_of(crop, seed, 1000), 0);
		EXPECT_EQ(Farming::stage_of(crop, seed, 1000 + (seconds + 2) / 3), 1);
		EXPECT_EQ(Farming::stage_of(crop, seed, 1000 + seconds * 9), 2);
		Farming::Work reaped = field.harvest(1000 + seconds);
		EXPECT_EQ(reaped.name, "콩");
		EXPECT_EQ(field.inventory.count("bean"), 3);
	}
}

TEST(Farming, forgives_a_clock_that_ran_years_ahead) {
	Field field;
	field.plant("bean_seed", 2'000'000'000);
	Farming::set_right(field.land, 1000);
	EXPECT_FALSE(field.harvest(1059).ok);
	Farming::set_right(field.land, 1059);
	EXPECT_TRUE(field.harvest(1060).ok);
}

TEST(Farming, a_seed_can_be_changed_for_a_moment) {
	Field field;
	field.plant("bean_seed", 1000);
	EXPECT_FALSE(Farming::take_back(field, field.land, {-9, 8}, 1010));
	EXPECT_TRUE(Farming::take_back(field, field.land, {-9, 8}, 1009));
	EXPECT_FALSE(Farming::take_back(field, field.land, {-9, 8}, 1009));
	EXPECT_EQ(field.inventory.count("bean_seed"), 2);
}

TEST(Farming, refuses_what_makes_no_sense) {
	Field field;
	EXPECT_EQ(field.harvest(0).reason, "여긴 심은 게 없어.");
	EXPECT_EQ(field.plant("stone", 0).reason, "그건 씨앗이 아니야.");
	EXPECT_TRUE(field.plant("bean_seed", INT64_MIN).ok);
	EXPECT_EQ(field.plant("bean_seed", 0).reason, "여긴 이미 심었어.");
	EXPECT_TRUE(field.harvest(INT64_MAX).ok);
	field.land.blocks = {{"-9,0,8", "rug"}};  // a carpet covers the soil only thinly, so one may sow there
	EXPECT_TRUE(field.plant("bean_seed", 0).ok);
	field.land.crops.clear();
	field.inventory.add("bean_seed");
	for (auto& [cell, block] : {std::pair{"-9,0,8", "dirt"}, {"-9,1,7", "door@2"}}) {  // the door's step covers the soil, too
		field.land.blocks = {{cell, block}};
		EXPECT_EQ(field.plant("bean_seed", 0).reason, "거긴 이미 블록이 있어.") << block;
	}
	field.land.blocks = {{"-9,1,7", "door"}};  // this one opens to the other side
	EXPECT_TRUE(field.plant("bean_seed", 0).ok);
	field.land.crops.clear();
	field.land.blocks.clear();
	field.inventory.take("bean_seed", 9);
	EXPECT_EQ(field.plant("bean_seed", 0).reason, "콩 씨앗이 없어. 상점에서 사자.");
	field.land.crops["-9,8"] = {"forgotten", 0};  // a seed that the content lacks
	EXPECT_TRUE(field.harvest(100).ok);
	EXPECT_EQ(field.inventory.size(), 2u);
}
