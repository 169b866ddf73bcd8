#include "rules/combat/crit.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace {

struct Row {
	std::string_view shape;
	double           chance, multiplier;
};
constexpr Row ROWS[] = {
	{"dagger", 0.18, 1.5},  {"sword", 0.1, 1.6}, {"spear", 0.09, 1.6}, {"bow", 0.12, 1.55},      {"staff", 0.08, 1.6},  {"axe", 0.07, 1.7},
	{"mace", 0.05, 1.8},    {"pick", 0.07, 1.7}, {"rod", 0.06, 1.7},   {"greatsword", 0.06, 1.85}, {"shield", 0.05, 1.7}, {"none", 0.05, 1.5},
	{"", 0.07, 1.6},
};
constexpr double HEAVY = 1.8;  // × from which it is worth a louder shout

const Row& row(std::string_view shape) {
	const Row* last = std::end(ROWS) - 1;
	return *std::find_if(std::begin(ROWS), last, [&](const Row& row) { return row.shape == shape; });
}

}  // namespace

double Crit::chance(std::string_view shape, int plus) { return clamp(row(shape).chance + std::max(plus, 0) * PER_PLUS, 0, CHANCE_MAX); }
double Crit::multiplier(std::string_view shape) { return row(shape).multiplier; }

bool Crit::roll(int64_t counter, int64_t save_seed, double chance) {
	const double share = clamp(chance, 0, 1);
	return double(StableHash::fnv31(fill("crit|%d|%d", counter, save_seed)) % 10000) < round_half_away(share * 10000);
}

int64_t Crit::apply(int64_t damage, std::string_view shape) {
	return std::max<int64_t>(1, rounded(double(damage) * multiplier(shape)));
}

std::string_view Crit::shout(std::string_view shape) { return multiplier(shape) >= HEAVY ? "완전 크리티컬!!" : "크리티컬!"; }
