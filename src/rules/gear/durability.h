// The wear of gear: what wears, how much each item stands, and what a repair costs.
#pragma once
#include "core/colour.h"
#include "rules/character/character_state.h"
#include "rules/content/records.h"

namespace Durability {

inline constexpr int    DUR_BASE = 40, DUR_PER_GRADE = 20;
inline constexpr int    WEAR_HITS_WEAPON = 8, WEAR_HITS_ARMOR = 6;  // so many blows cost one point of durability
inline constexpr double REPAIR_RATE = 0.3;  // of the price, for a full repair

bool wears(const Item& item);
int  max_of(const Item& item);
int  dur_of_entry(const GearCopy& copy, const Item& item);
inline bool is_broken(const GearCopy& copy) { return copy.dur && *copy.dur <= 0; }
double ratio(int dur, int dur_max);

std::string word(int dur, int dur_max);
Colour      color(int dur, int dur_max);
std::string label(int dur, int dur_max);
int64_t     repair_cost(int64_t price, int dur, int dur_max);  // 0 for a whole copy, otherwise at least 1

}  // namespace Durability
