#include "rules/combat/crit.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/gear/weapons.h"

#include <algorithm>

namespace {

constexpr double HEAVY = 1.8;  // × damage from which on the shout is louder

}  // namespace

double Crit::chance(std::string_view shape, int plus) { return clamp(weapon(shape).crit + std::max(plus, 0) * PER_PLUS, 0, CHANCE_MAX); }
double Crit::multiplier(std::string_view shape) { return weapon(shape).crit_mult; }

bool Crit::roll(int64_t counter, int64_t save_seed, double chance) {
	const double share = clamp(chance, 0, 1);
	return double(StableHash::fnv31(fill("crit|%d|%d", counter, save_seed)) % 10000) < round_half_away(share * 10000);
}

int64_t Crit::apply(int64_t damage, std::string_view shape) {
	return std::max<int64_t>(1, rounded(double(damage) * multiplier(shape)));
}

std::string_view Crit::shout(std::string_view shape) { return multiplier(shape) >= HEAVY ? "완전 크리티컬!!" : "크리티컬!"; }
