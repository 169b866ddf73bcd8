#include <gtest/gtest.h>
#include "packaged.h"

namespace {

constexpr double SHOP_PAYS = 0.4, BOOTH_PAYS = 0.9, NEVER = 1e18;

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
	for (const Item& item : data.items) cost[item.id] = item.shop && !item.paid ? double(item.price) : NEVER;
	for (bool cheaper = true; cheaper;) {
		cheaper = false;
		for (const Recipe& recipe : data.recipes) {
			double made = double(recipe.gold), value = 0;
			for (const auto& [id, count] : recipe.materials) {
				made += cost[id] * count;
				value += double(std::max<int64_t>(data.items[id].price, 0) ? data.items[id].price : 5) * count;
			}
			double result = double(data.items[recipe.result].price) * recipe.count;
			double instead = value * 3 + recipe.gold;  // the crafters also sell what they would make
			if (result > 0) instead = std::max(std::min(instead, result * 2), std::floor(result * BOOTH_PAYS) + 1);
			double one = std::min(made, std::max(1.0, instead)) / recipe.count;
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
