// Lucky blows. The count of the character's rolls decides, so a reload never brings back a better one.
// A weapon shape that the table lacks takes its last row.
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
