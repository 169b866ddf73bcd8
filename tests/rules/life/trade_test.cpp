// Buying, selling and making things.
#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/life/crafting.h"
#include "rules/life/shop.h"

namespace {

Item item(const char* id, int64_t price, bool shop = true) {
	Item item;
	item.id = id;
	item.name = id;
	item.price = price;
	item.shop = shop;
	return item;
}

struct Bench : SmallContent {
	GameData  data{folders()};
	Character who;
	Recipe    recipe;

	Bench() {
		data.items.replace({item("ore", 10), item("dust", 0), item("blade", 100), item("old_key", 0)});
		recipe.id = "r";
		recipe.result = "blade";
		recipe.gold = 20;
		recipe.req_level = 5;
		recipe.materials = {{"ore", 3}, {"dust", 2}};
	}
	Character& at(int level) {
		who.state.level = level;
		return who;
	}
};

}  // namespace

TEST(Shop, refuses_in_this_order) {
	Item paid = item("x", 10), hidden = item("x", 10, false);
	paid.paid = true;
	struct { Item what; int64_t count, gold; const char* reason; } cases[] = {
		{paid, 0, 0, "그건 안 팔아. 어른의 사정이야."}, {hidden, 0, 0, "그건 안 파네."}, {item("x", 10), 0, 99, "몇 개를 달라는 건가."},
		{item("x", 10), 3, 29, "골드가 1 부족하네."},   {item("x", 10), INT64_MAX, 99, "골드가 9223372036854775708 부족하네."}, {item("x", 10), 3, 30, ""}};
	for (const auto& c : cases) {
		Character who;
		who.wallet.gold = c.gold;
		EXPECT_EQ(Shop::buy(who, c.what, c.count).reason, c.reason);
		EXPECT_EQ(who.inventory.count("x"), *c.reason ? 0 : 3);
		EXPECT_EQ(who.wallet.gold, *c.reason ? c.gold : 0);
	}
}

TEST(Shop, pays_two_fifths) {
	struct { int64_t price, count, gain; } cases[] = {{0, 1, 1}, {3, 2, 2}, {10, 2, 8}, {99, 1, 39}};
	for (auto [price, count, gain] : cases) {
		Character who;
		who.inventory.add("x", 2);
		EXPECT_EQ(Shop::sell(who, item("x", price), count).gold, gain);
		EXPECT_EQ(who.inventory.count("x"), 2 - count);
		EXPECT_EQ(Shop::sell(who, item("x", price), 3).reason, "그만큼 없는데?");
		EXPECT_EQ(who.wallet.gold, gain);
	}
}

TEST(Shop, the_next_sword_is_as_new) {
	Character who;
	who.inventory.add("sword");
	who.state.plus_bag = {{"sword", 7}};
	EXPECT_EQ(Shop::sell(who, item("sword", 100)).copies.size(), 1u);
	who.inventory.add("sword");
	EXPECT_TRUE(who.state.plus_bag.empty());
}

TEST(Crafting, tells_all_that_is_wrong) {
	Bench bench;
	EXPECT_EQ(Crafting::craft(bench.at(3), bench.recipe).reason, "5레벨 필요, 제작비 20골드 부족, 재료 부족");
	EXPECT_EQ(Crafting::check(bench.at(3), bench.recipe, "tanner").reason, "5레벨 필요, 제작비 20골드 부족, 여기서는 못 만드네. 대장간으로 가게, 재료 부족");
	bench.recipe.station = "tanner";
	EXPECT_TRUE(contains(Crafting::check(bench.at(9), bench.recipe, "smith").reason, "가죽공방으로 가게"));
	bench.who.inventory = {{"ore", 3}, {"dust", 1}};
	EXPECT_EQ(Crafting::check(bench.at(9), bench.recipe).missing, (Counts{{"dust", 1}}));
	bench.who.inventory.add("dust", 4);
	bench.who.wallet.gold = 50;
	EXPECT_TRUE(Crafting::craft(bench.at(5), bench.recipe).ok);
	EXPECT_EQ(bench.who.inventory, (Inventory{{"dust", 3}, {"blade", 1}}));
	EXPECT_EQ(bench.who.wallet.gold, 30);
}

TEST(Crafting, sells_without_materials_but_never_at_a_loss) {
	struct { int64_t ore, fee; const char* result; int64_t count, price; } cases[] = {
		{3, 20, "blade", 1, 140}, {50, 0, "blade", 1, 200}, {1, 0, "blade", 1, 91}, {1, 0, "old_key", 1, 30}, {1, 0, "blade", 3, 271}};
	for (const auto& c : cases) {
		Bench bench;
		bench.recipe.materials = {{"ore", c.ore}};
		if (c.ore == 3) bench.recipe.materials["dust"] = 2;
		bench.recipe.gold = c.fee;
		bench.recipe.result = c.result;
		bench.recipe.count = c.count;
		EXPECT_EQ(Crafting::buy_price(bench.recipe, bench.data.items), c.price) << c.ore << c.result;
		bench.who.wallet.gold = c.price - 1;
		EXPECT_EQ(Crafting::buy_with_gold(bench.at(5), bench.recipe, bench.data.items).reason, "1골드 모자라");
		bench.who.wallet.gold = c.price;
		EXPECT_TRUE(Crafting::buy_with_gold(bench.at(5), bench.recipe, bench.data.items).ok);
		EXPECT_EQ(bench.who.inventory.count(c.result), c.count);
		EXPECT_EQ(bench.who.wallet.gold, 0);
	}
}

TEST(Crafting, lists_what_can_be_made_first) {
	Bench bench;
	Recipe easy = bench.recipe, late = bench.recipe, free = bench.recipe;
	easy.id = "b", easy.req_level = 1;
	free.id = "c", free.materials = {}, free.gold = 0, free.result = "old_key";
	late.id = "a", late.req_level = 9;
	bench.data.recipes.replace({late, bench.recipe, easy, free});
	auto ids = [&](const char* tab, const char* query) {
		std::string ids;
		for (const auto& row : Crafting::list(bench.at(5), bench.data, tab, query)) ids += row.recipe->id;
		return ids;
	};
	EXPECT_EQ(ids("all", ""), "cbra");
	EXPECT_EQ(ids("all", " ORE "), "bra");
	EXPECT_EQ(ids("all", "key"), "c");
	EXPECT_EQ(ids("weapon", ""), "");
	EXPECT_EQ(Crafting::list(bench.at(5), bench.data)[1].material_text(), "ore 0/3 · dust 0/2 · 삯 20골드");
}

TEST(Crafting, compares_with_what_is_worn) {
	Item blade = item("a", 1), old = item("b", 1), coat = item("c", 1);
	blade.atk = 9, blade.def = 50, old.atk = 5, coat.def = 4, coat.heal = 3;
	EXPECT_EQ(Crafting::spec_text(blade) + Crafting::spec_text(coat), "공격 +9방어 +4");
	EXPECT_EQ(Crafting::spec_compare(blade, old), "▲4");
	EXPECT_EQ(Crafting::spec_compare(old, blade), "▼4");
	EXPECT_EQ(Crafting::spec_compare(old, old), "=");
	EXPECT_EQ(Crafting::spec_compare(coat, {}), "새것!");
	EXPECT_EQ(Crafting::spec_compare({}, {}), "");
}

TEST(Shop, gives_back_a_sword_as_it_was) {
	Character who;
	Item sword;
	sword.id = "sword", sword.price = 100;
	who.inventory.add("sword");
	who.state.plus_bag = {{"sword", 7, 30}};
	const Shop::Deal sold = Shop::sell(who, sword, 1);
	EXPECT_TRUE(who.state.plus_bag.empty());
	ASSERT_TRUE(Shop::buy_back(who, {"sword", 1, sold.gold, sold.copies}));
	ASSERT_EQ(who.state.plus_bag.size(), 1u);
	EXPECT_EQ(who.state.plus_bag[0].plus, 7);
}
