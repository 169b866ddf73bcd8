#include "rules/character/leveling.h"
#include <algorithm>
#include "core/geometry.h"
#include "core/text.h"
#include "rules/content/balance.h"

namespace {

constexpr double DIFFICULTY_MULT[] = {1.0, 1.8, 3.2, 5.5, 9.0, 15.0, 25.0, 40.0, 65.0, 100.0};

double difficulty_mult(int difficulty) { return difficulty >= 1 && difficulty <= 10 ? DIFFICULTY_MULT[difficulty - 1] : 1.0; }

double early_discount(int level) { return level >= 10 ? 1.0 : 0.75 + 0.025 * std::max(level, 1); }

}  // namespace

bool Leveling::is_unlimited(std::string_view name, std::string_view owner) {
	return !owner.empty() && lower(trim(name)) == lower(owner);
}

int Leveling::level_cap(const CharacterState& state, std::string_view owner) {
	return is_unlimited(state.name, owner) ? UNLIMITED_LEVEL : MAX_LEVEL;
}

int64_t Leveling::exp_to_next(int level, int cap) {
	if (level < 1 || level >= cap) return 0;
	const double l = level;
	return rounded((20 * std::pow(l, 2.1) + 40 * l) * early_discount(level));
}

int64_t Leveling::total_exp_for(int level, int cap) {
	int64_t total = 0;
	for (int l = 1; l < std::min(level, cap); ++l) total = saturated_sum(total, exp_to_next(l, cap));
	return total;
}

int64_t Leveling::monster_exp(const Monster& monster, int player_level) {
	const double factor = difficulty_mult(monster.difficulty) * (monster.boss ? BOSS_MULT : 1);
	double exp = (3 + std::pow(std::max(monster.level, 0), 1.35)) * factor * Balance::mob_reward_mult(monster);
	const int gap = player_level - monster.level;
	if (gap > UNDER_LEVEL_TOLERANCE) exp *= std::max(std::pow(0.75, gap - UNDER_LEVEL_TOLERANCE), MIN_EXP_RATIO);
	return std::max<int64_t>(1, rounded(exp));
}

LevelGain Leveling::gain_exp(CharacterState& state, int64_t amount, int cap) {
	if (amount <= 0) return {0, state.level, state.level};
	const int from = state.level;
	int64_t exp = saturated_sum(std::max<int64_t>(state.exp, 0), amount);
	while (state.level < cap) {
		const int64_t need = exp_to_next(state.level, cap);
		if (exp < need) break;
		exp -= need;
		++state.level;
	}
	if (state.level >= cap) {
		state.level = cap;
		if (exp > 0) state.flags.set("over_exp", saturated_sum(std::max<int64_t>(state.flags.number("over_exp"), 0), exp));
		exp = 0;
	}
	state.exp = exp;
	return {state.level - from, from, state.level};
}

double Leveling::progress(const CharacterState& state, int cap) {
	if (state.level >= cap) return 1;
	const int64_t need = exp_to_next(state.level, cap);
	return need <= 0 ? 0 : clamp(static_cast<double>(state.exp) / static_cast<double>(need), 0, 1);
}
