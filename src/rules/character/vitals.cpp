#include "rules/character/vitals.h"
#include <algorithm>
#include "core/geometry.h"

int64_t Vitals::max_hp(int level, double growth) {
	const double base = BASE_HP + (std::clamp(level, 1, 999999) - 1) * static_cast<double>(HP_PER_LEVEL);
	return rounded(base * std::max(growth, 0.1));
}

int64_t Vitals::apply_damage(int64_t hp, int64_t damage, bool invincible) {
	if (invincible) return hp;
	return std::max<int64_t>(0, hp - std::clamp<int64_t>(damage, 0, std::max<int64_t>(hp, 0)));
}

int64_t Vitals::apply_heal(int64_t hp, int64_t amount, int64_t hp_max) {
	const int64_t room = std::max<int64_t>(0, hp_max - hp);
	return std::clamp<int64_t>(hp + std::clamp<int64_t>(amount, 0, room), 0, std::max<int64_t>(hp_max, 0));
}

double Vitals::ratio(int64_t hp, int64_t hp_max) {
	return hp_max <= 0 ? 0 : clamp(static_cast<double>(hp) / static_cast<double>(hp_max), 0, 1);
}

bool Vitals::is_low_hp(int64_t hp, int64_t hp_max, double ratio) {
	return hp > 0 && hp_max > 0 && static_cast<double>(hp) <= static_cast<double>(hp_max) * ratio;
}
