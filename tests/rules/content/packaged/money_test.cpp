#include <gtest/gtest.h>
#include "packaged.h"
#include "rules/life/crafting.h"
#include "rules/life/shop.h"

namespace {

constexpr double SHOP_PAYS = Shop::SELL_PERCENT / 100.0, BOOTH_PAYS = 0.9, NOT_FOR_SALE = 1e18;

// For how much gold the shop takes what one kill drops, on average.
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
	for (const Item& seed : packaged().items) {  // seeds stand in the table in the order of the time that they need to ripen
		if (seed.type != "seed") continue;
		double gain = SHOP_PAYS * packaged().items[seed.crop].price * seed.yield - seed.price;
		EXPECT_TRUE(gain >= 1 && gain <= 13) << seed.id << " earns " << gain << " gold a cell; 1 to 13 is right";
		EXPECT_TRUE(gain > last && seed.grow > grow) << seed.id << " takes longer than the seed before it, so it must earn more";
		last = gain;
		grow = seed.grow;
	}
}

// A player needs three minutes to reap and sow a whole plot, however long it took to grow.
TEST(Packaged, a_field_is_no_gold_mine) {
	constexpr int FIELD = 18 * 18, FIRST_LAND = 6;  // cells; the level at which the first plot can be paid
	const GameData& data = packaged();
	std::map<std::string, const Item*> seeds;
	for (const Item& item : data.items)
		if (item.type == "seed") seeds[item.crop] = &item;
	auto most = [&](int level) { return 300 * Balance::expected_kill_gold(std::max(level, FIRST_LAND)); };

	for (const auto& [crop, seed] : seeds) {
		double gain = FIELD * double(Shop::sell_price(data.items[crop]) * seed->yield - seed->price);
		EXPECT_LE(gain, most(1)) << "a field of " << crop << " brings " << gain << " gold";
	}
	for (const Recipe& recipe : data.recipes) {
		double cells = 0, gain = double(Shop::sell_price(data.items[recipe.result]) * recipe.count - recipe.gold);
		for (const auto& [id, count] : recipe.materials) {
			auto seed = seeds.find(id);
			if (seed == seeds.end()) {
				gain -= double(Shop::sell_price(data.items[id]) * count);
				continue;
			}
			cells += double(count) / seed->second->yield;
			gain -= double(count * seed->second->price) / seed->second->yield;
		}
		if (cells > 0) {
			EXPECT_LE(gain / cells * FIELD, most(recipe.req_level)) << "a field of " << recipe.id << " brings " << gain / cells * FIELD << " gold. Lower its price or make fewer at once.";
		}
	}
}

TEST(Packaged, deep_water_is_no_gold_mine) {
	constexpr double CAST = (Fishing::WAIT_MIN + Fishing::WAIT_MAX) / 2 + 1.2;  // s for one throw: the wait, the pull and throwing again
	double last = 0;
	for (const Fishing::Water& water : Fishing::waters()) {
		double sum = 0, weights = 0;
		for (const Fishing::Catch& fish : water.fish) {
			sum += fish.weight * double(Shop::sell_price(packaged().items[fish.item]));
			weights += fish.weight;
		}
		double a_minute = sum / weights * 60 / CAST;
		EXPECT_TRUE(a_minute > last * 1.5 && a_minute < 300) << water.name << " brings " << a_minute << " gold a minute";
		last = a_minute;
	}
}
