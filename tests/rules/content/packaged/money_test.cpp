#include <gtest/gtest.h>
#include "packaged.h"
#include "rules/life/crafting.h"
#include "rules/life/shop.h"

namespace {

constexpr double SHOP_PAYS = Shop::SELL_PERCENT / 100.0, BOOTH_PAYS = 0.9, NOT_FOR_SALE = 1e18;

// What one kill's drops bring in the shop.
double worth(const Monster& monster) {
	double sum = 0;
	for (const Drop& drop : monster.drops)
		sum += drop.chance * Balance::mob_reward_mult(monster) * (drop.count.low + drop.count.high) / 2.0 * SHOP_PAYS * packaged().items[drop.item].price;
	return sum;
}

}  // namespace

// The cheapest way to get each thing for gold must cost as much as it can be sold for.
TEST(Packaged, nobody_gets_rich_by_buying_and_selling) {
	const GameData& data = packaged();
	std::map<std::string, double> cost;
	for (const Item& item : data.items) cost[item.id] = item.shop && !item.paid ? double(item.price) : NOT_FOR_SALE;
	for (bool cheaper = true; cheaper;) {
		cheaper = false;
		for (const Recipe& recipe : data.recipes) {
			double made = double(recipe.gold);
			for (const auto& [id, count] : recipe.materials) made += cost[id] * count;
			double one = std::min(made, double(Crafting::buy_price(recipe, data.items))) / recipe.count;
			if (one < cost[recipe.result] - 1e-9) {
				cost[recipe.result] = one;
				cheaper = true;
			}
		}
	}
	for (const Item& item : data.items) {
		double sold = std::max(1.0, std::floor(item.price * BOOTH_PAYS));
		EXPECT_GE(cost[item.id], sold) << item.id << " can be had for " << cost[item.id] << " gold and sold for " << sold
			<< ". Raise the fee or the materials of its recipe, or lower its price.";
	}
}

TEST(Packaged, monsters_pay_by_their_level) {
	for (const Monster& monster : packaged().monsters) {
		double usual = Balance::expected_kill_gold(monster.level);
		double gold  = (monster.gold.low + monster.gold.high) / 2.0 * Balance::mob_reward_mult(monster) * Balance::gold_mult(monster.level, monster.boss);
		double low = monster.boss ? 5 : 0.85, high = monster.boss ? 10 : 1.15;
		EXPECT_TRUE(gold >= usual * low - 0.01 && gold <= usual * high + 0.01) << monster.id << " pays " << gold << " gold on average; at level " << monster.level
			<< " it should be " << usual * low << " to " << usual * high;
		EXPECT_LE(worth(monster), gold / 2) << monster.id << ": its drops are worth more than half its gold. Make the rare ones rarer.";
		if (monster.boss) continue;
		ASSERT_FALSE(monster.drops.empty()) << monster.id << " drops nothing";
		double first = monster.drops[0].chance * Balance::mob_reward_mult(monster);
		EXPECT_GE(first, 0.6) << monster.id << ": errands ask for its first drop, but only " << first << " fall a kill. Raise the chance.";
	}
}

TEST(Packaged, chests_are_no_gold_mine) {
	for (const DungeonDef& dungeon : packaged().dungeons) {
		double sum = double(dungeon.reward_gold);
		for (const ItemCount& found : dungeon.reward) sum += SHOP_PAYS * packaged().items[found.item].price * found.count;
		double most = 15 * Balance::expected_kill_gold(dungeon.level_min);
		EXPECT_LE(sum, most) << dungeon.id << ": the chest fills again with every boss. It holds " << sum << ", at most " << most << " is right.";
	}
}

TEST(Packaged, patience_pays_in_the_field) {
	double last = 0;
	int    grow = 0;
	for (const Item& seed : packaged().items) {  // they stand by ripening time
		if (seed.type != "seed") continue;
		double gain = SHOP_PAYS * packaged().items[seed.crop].price * seed.yield - seed.price;
		EXPECT_TRUE(gain >= 4 && gain <= 60) << seed.id << " earns " << gain << " gold a cell; 4 to 60 is right";
		EXPECT_TRUE(gain > last && seed.grow > grow) << seed.id << " takes longer than the seed before it, so it must earn more";
		last = gain;
		grow = seed.grow;
	}
}
