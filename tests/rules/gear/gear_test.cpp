#include <gtest/gtest.h>
#include "rules/gear/durability.h"
#include "rules/gear/held_items.h"
#include "rules/gear/upgrade.h"
#include "rules/gear/worn_gear.h"

namespace {

Item item(const char* id, const char* name = "", const char* type = "weapon") {
	Item item;
	item.id = id;
	item.name = name;
	item.type = type;
	return item;
}

struct Smith : Character {
	Table<Item> items;

	Smith() {
		wallet.gold = 100000;
		Item sword = item("sword", "검");
		sword.atk = 5;
		sword.price = 100;
		items.replace({sword});
	}
	Upgrade::Attempt attempt(const char* item, double roll, double break_roll) { return Upgrade::attempt(*this, items[item], roll, break_roll); }
};

}  // namespace

TEST(Durability, tells_its_condition) {
	struct { int dur, max; const char* label; } cases[] = {
		{60, 60, "튼튼함 60 / 60 (튼튼해요)"}, {30, 60, "튼튼함 30 / 60 (조금 닳았어요)"}, {12, 60, "튼튼함 12 / 60 (곧 부서져요)"}, {0, 60, "튼튼함 0 / 60 — 부서짐! 대장간에서 고치자"}};
	for (const auto& c : cases) EXPECT_EQ(Durability::label(c.dur, c.max), c.label);
	struct { int64_t price; int dur; int64_t cost; } costs[] = {{100, 0, 30}, {100, 59, 1}, {0, 1, 1}, {100, 60, 0}};
	for (const auto& c : costs) EXPECT_EQ(Durability::repair_cost(c.price, c.dur, 60), c.cost);
}

TEST(HeldItems, guesses_from_words_in_order) {
	struct { const char* id; const char* name; const char* type; const char* key; } cases[] = {
		{"guardian_sword", "", "weapon", "shield:iron"}, {"iron_pickaxe", "", "tool", "pick:iron"}, {"scythe", "", "weapon", "spear:iron"}, {"x", "불꽃 대검", "weapon", "greatsword:fire"},
		{"x", "", "weapon", "sword:iron"}, {"x", "", "tool", "pick:iron"}, {"x", "", "armor", "none:iron"}, {"moon_wand", "", "weapon", "staff:silver"}};
	for (const auto& c : cases) EXPECT_EQ(HeldItems::key_of(item(c.id, c.name, c.type)), std::string(c.key) + ":" + c.id);
	EXPECT_EQ(HeldItems::key_of({}), "none:steel");
	EXPECT_EQ(HeldItems::split_key("rod").tone, "steel");
	EXPECT_EQ(HeldItems::split_key("sword:pink:a:b").id, "a");
}

TEST(WornGear, guesses_from_words_in_order) {
	struct { GearSlot part; const char* id; const char* key; } cases[] = {
		{GearSlot::Body, "leather_armor", "leather:leather"}, {GearSlot::Body, "knight_robe", "robe:steel"}, {GearSlot::Body, "fur_coat", "leather:fur"},
		{GearSlot::Head, "x", "cap:leather"}, {GearSlot::Feet, "iron_boots", "boots:iron"}, {GearSlot::Hands, "storm_gauntlet", "gauntlet:crystal"}};
	for (const auto& c : cases) EXPECT_EQ(WornGear::key_of(c.part, item(c.id, "", "armor")), std::string(c.key) + ":" + c.id);
	EXPECT_EQ(WornGear::key_of(GearSlot::Hand, item("x")), "none");
	EXPECT_EQ(WornGear::split_key("plate").shape, "none");
}

TEST(GearCopies, plain_copies_come_before_worn_ones) {
	Smith smith;
	smith.state.plus_bag = {{"sword", 0, 10}};
	EXPECT_TRUE(GearCopies::pop_bag(smith.state, "sword", 2).plain());
	EXPECT_EQ(smith.state.plus_bag.size(), 1u);
	smith.state.plus_bag.push_back({"sword", 3, 5});
	EXPECT_EQ(GearCopies::pop_bag(smith.state, "sword", 9).plus, 3);
	EXPECT_EQ(GearCopies::pop_bag(smith.state, "sword", 1).dur, 10);
}

TEST(GearCopies, trimming_keeps_the_best) {
	Smith smith;
	smith.inventory.add("sword");
	smith.state.market.goods["sword"] = 1;
	smith.state.plus_bag = {{"sword", 1}, {"ghost", 9}, {"sword", 2, 3}, {"sword", 2}};
	GearCopies::trim_bag(smith);
	ASSERT_EQ(smith.state.plus_bag.size(), 2u);
	EXPECT_FALSE(smith.state.plus_bag[0].dur);
	EXPECT_EQ(smith.state.plus_bag[1].dur, 3);
}

TEST(GearCopies, an_old_level_for_all_copies_goes_to_the_worn_one) {
	Smith smith;
	smith.equipment[GearSlot::Hand] = "sword";
	smith.inventory.add("sword");
	smith.state.plus_slots[GearSlot::Hand] = {"sword", 2, 7};
	smith.state.plus = {{"sword", 5}, {"ghost", 9}};
	GearCopies::adopt_legacy(smith);
	EXPECT_EQ(smith.state.plus_slots[GearSlot::Hand].plus, 5);
	EXPECT_EQ(smith.state.plus_slots[GearSlot::Hand].dur, 7);
	EXPECT_TRUE(smith.state.plus_bag.empty() && smith.state.plus.empty());
}

TEST(Upgrade, succeeds_keeps_lowers_or_breaks) {
	using Upgrade::Outcome;
	struct { int plus; double roll, break_roll; Outcome kind; int to; } cases[] = {
		{0, 0.94, 0, Outcome::Up, 1}, {0, 0.95, 0, Outcome::Keep, 0}, {2, 0.99, 0, Outcome::Keep, 2}, {3, 0.99, 0, Outcome::Down, 2},
		{10, 0.99, 0.34, Outcome::Break, 0}, {10, 0.99, 0.35, Outcome::Down, 9}, {19, 0.01, 0, Outcome::Up, 20}};
	for (const auto& c : cases)
		for (const bool worn : {true, false}) {
			Smith smith;
			smith.inventory.add("upgrade_stone", 9);
			if (worn) {
				smith.equipment[GearSlot::Hand] = "sword";
				smith.state.plus_slots[GearSlot::Hand] = {"sword", c.plus, 7};
			} else {
				smith.inventory.add("sword");
				smith.state.plus_bag = {{"sword", c.plus, 7}};
			}
			const Upgrade::Attempt done = smith.attempt("sword", c.roll, c.break_roll);
			EXPECT_EQ(done.kind, c.kind) << c.plus;
			EXPECT_EQ(done.to, c.to) << c.plus;
			EXPECT_EQ(smith.wallet.gold, 100000 - Upgrade::cost(100, c.plus));
			EXPECT_EQ(smith.inventory.count("upgrade_stone"), 9 - Upgrade::stones(c.plus));
			const bool left = worn ? smith.equipment[GearSlot::Hand] == "sword" : smith.inventory.count("sword") == 1;
			EXPECT_EQ(left, c.kind != Outcome::Break);
			EXPECT_EQ(GearCopies::plus_of(smith.state, "sword"), c.to);
		}
}

TEST(Character, takes_plain_copies_first_and_gives_the_records_of_the_rest) {
	Smith smith;
	smith.inventory = {{"sword", 3}, {"tail", 1}};
	smith.state.plus_bag = {{"sword", 4}, {"sword", 7}};
	EXPECT_TRUE(smith.take("sword").empty());
	const std::vector<GearCopy> gone = smith.take(smith.inventory.begin()->first, 9);  // the id is a reference to the bag's own key, which is gone with the last piece
	ASSERT_EQ(gone.size(), 2u);
	EXPECT_EQ(gone[0].plus, 7);
	EXPECT_TRUE(smith.state.plus_bag.empty());
}

TEST(Upgrade, refuses_before_it_takes_gold) {
	Smith smith;
	EXPECT_EQ(smith.attempt("sword", 0, 0).reason, "먼저 강화할 물건을 장착해야 해.");  // neither worn nor carried
	smith.inventory.add("sword");
	smith.state.plus_bag = {{"sword", 4}};
	EXPECT_EQ(smith.attempt("sword", 0, 0).reason, "강화석이 1개 필요해 (지금 0개)");
	smith.state.plus_bag = {{"sword", 20}};
	EXPECT_EQ(smith.attempt("sword", 0, 0).reason, "+20이 끝이야. 더는 못 올려.");
	EXPECT_EQ(smith.wallet.gold, 100000);
	smith.wallet.gold = 5;
	smith.state.plus_bag.clear();
	EXPECT_EQ(smith.attempt("sword", 0, 0).reason, "골드가 모자라 (190골드 필요)");
	EXPECT_EQ(Upgrade::preview_text(4, 100), "+4 → +5   성공 57%   350골드 · 강화석 1개   (실패하면 한 단계 내려감)");
}

TEST(Upgrade, repairs_everything_at_once) {
	Smith smith;
	EXPECT_EQ(Upgrade::repair_all(smith, smith.items).reason, "고칠 게 없어. 전부 새것 같아!");
	smith.state.plus_slots[GearSlot::Hand] = {"sword", 2, 0};
	smith.state.plus_bag = {{"sword", 0, 30}, {"ghost", 1, 3}};
	const Upgrade::Repair done = Upgrade::repair_all(smith, smith.items);
	EXPECT_EQ(done.fixed, 3);
	EXPECT_EQ(done.cost, 30 + 15);
	EXPECT_EQ(smith.state.plus_bag.size(), 1u);
	EXPECT_EQ(smith.state.plus_slots[GearSlot::Hand].plus, 2);
}
