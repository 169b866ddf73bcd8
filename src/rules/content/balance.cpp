#include "rules/content/balance.h"
#include <algorithm>
#include <iterator>

namespace {

struct Row { double level, value; };

constexpr Row HP_MULT[]     = {{1, 4.5}, {5, 3.2}, {15, 3.2}, {25, 2.8}, {35, 1.8}, {50, 1.7}, {60, 1.35}, {65, 1.1}, {70, 1.0}};
constexpr Row REWARD_MULT[] = {{1, 4.5}, {10, 4.0}, {20, 3.5}, {30, 2.9}, {40, 2.6}, {50, 2.0}, {60, 1.7}, {65, 1.3}, {70, 1.0}};
constexpr Row GOLD_MULT[]   = {{67, 1.0}, {70, 1.05}, {80, 1.35}, {90, 1.7}, {100, 2.2}};
constexpr Row MOB_GOLD[]    = {{1, 1.0}, {5, 2.9}, {10, 5.6}, {20, 15.1}, {30, 34.9}, {40, 52.9},
                               {50, 83.3}, {60, 126.2}, {70, 231.2}, {80, 316.0}, {90, 413.2}, {100, 539.5}};

// Straight lines between the rows, flat beyond the ends.
template <size_t N>
double at_level(const Row (&table)[N], int level) {
	const double lv = std::max(level, 1);
	if (lv <= table[0].level) return table[0].value;
	for (size_t i = 1; i < N; ++i) {
		if (table[i].level < lv) continue;
		const Row &from = table[i - 1], &to = table[i];
		return from.value + (to.value - from.value) * ((lv - from.level) / std::max(to.level - from.level, 1.0));
	}
	return table[N - 1].value;
}

}  // namespace

double Balance::hp_mult(int level, bool boss) { return boss ? 1 : at_level(HP_MULT, level); }
double Balance::reward_mult(int level, bool boss) { return boss ? 1 : at_level(REWARD_MULT, level); }
double Balance::gold_mult(int level, bool boss) { return boss ? 1 : at_level(GOLD_MULT, level); }

int64_t Balance::mob_hp(const Monster& monster) {
	if (monster.hp <= 0) return 0;
	return std::max<int64_t>(1, rounded(static_cast<double>(monster.hp) * hp_mult(monster.level, monster.boss)));
}

double Balance::expected_kill_gold(int level) {
	const int lv = std::clamp(level, 1, 100);
	return at_level(MOB_GOLD, lv) * reward_mult(lv) * gold_mult(lv);
}

int64_t Balance::drop_batches(double chance, int level, bool boss, double roll) {
	const double expected = std::max(chance, 0.0) * reward_mult(level, boss);
	const double whole = std::floor(expected);
	return saturated(whole) + (roll < expected - whole ? 1 : 0);
}
