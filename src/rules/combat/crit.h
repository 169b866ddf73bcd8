// Lucky blows. The number of rolls that a character has made decides whether the next one is lucky, so loading an old save
// doesn't bring better luck.
#pragma once
#include <cstdint>
#include <string_view>

namespace Crit {

inline constexpr double PER_PLUS = 0.003, CHANCE_MAX = 0.4;

double chance(std::string_view shape, int plus = 0);  // 0..CHANCE_MAX
double multiplier(std::string_view shape);
bool   roll(int64_t counter, int64_t save_seed, double chance);  // `counter`: this roll's number, from 1
int64_t apply(int64_t damage, std::string_view shape);
std::string_view shout(std::string_view shape);

}  // namespace Crit
