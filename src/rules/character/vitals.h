// Hit points: how many a character has at each level, and how many damage and healing leave.
#pragma once
#include <cstdint>

namespace Vitals {

inline constexpr int    BASE_HP = 60, HP_PER_LEVEL = 14;
inline constexpr double LOW_HP_RATIO = 0.2;

int64_t max_hp(int level, double growth = 1);
int64_t apply_damage(int64_t hp, int64_t damage, bool invincible = false);  // never heals
int64_t apply_heal(int64_t hp, int64_t amount, int64_t hp_max);             // never hurts
double  ratio(int64_t hp, int64_t hp_max);  // 0..1
bool    is_low_hp(int64_t hp, int64_t hp_max, double ratio = LOW_HP_RATIO);  // false for a dead character

}  // namespace Vitals
