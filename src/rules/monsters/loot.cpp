#include "rules/monsters/loot.h"
#include <algorithm>
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/content/balance.h"

Reward Loot::roll(const Monster& monster, int64_t kill_index, int64_t save_seed, double luck) {
	Random random(StableHash::fnv31(fill("%s|%d|%d", monster.id, kill_index, save_seed)));
	Reward reward;
	for (const Drop& drop : monster.drops) {
		// Both numbers are drawn for every row, even when the first one decides against it: so one row never changes the
		// luck of the next.
		const double share = random.real();
		const int64_t count = random.whole(drop.count.low, drop.count.high);
		const int64_t batches = Balance::drop_batches(std::max(drop.chance * (1 + luck), 0.0), monster.level, monster.boss, share);
		if (!drop.item.empty() && count > 0 && batches > 0) reward.items[drop.item] += count * std::min<int64_t>(batches, 1000);  // the sum of many rows must fit
	}
	const int64_t gold = random.whole(monster.gold.low, monster.gold.high);
	reward.gold = rounded(static_cast<double>(gold) * Balance::reward_mult(monster.level, monster.boss) * Balance::gold_mult(monster.level, monster.boss));
	return reward;
}

void Loot::grant(Character& who, const Reward& reward) {
	for (const auto& [item, count] : reward.items) who.inventory.add(item, count);
	who.wallet.add(reward.gold);
}
