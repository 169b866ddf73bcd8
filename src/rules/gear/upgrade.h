// The smith's work. An attempt raises one copy's enhancement by one, or fails; a repair makes all gear whole.
#pragma once
#include "core/result.h"
#include "rules/gear/gear_copies.h"

namespace Upgrade {

// A failure changes nothing below SAFE_PLUS; above, it takes one level away, and from RISK_PLUS on it may break the copy.
inline constexpr int SAFE_PLUS = 3, RISK_PLUS = 10;
inline constexpr int STONE_FROM = 4;                 // from this level on, an attempt needs stones
inline constexpr double BREAK_CHANCE = 0.35;         // of the failures that may break
inline constexpr const char* STONE = "upgrade_stone";

enum class Outcome { None, Up, Keep, Down, Break };

struct Attempt : Result {
	Outcome kind = Outcome::None;
	int     from = 0, to = 0;
	int64_t cost = 0;
	int     stones = 0;
};

double  chance(int plus);
int64_t cost(int64_t price, int plus);
int     stones(int plus);
Outcome fail_kind(int plus, double roll);

int    level_of(const Character& who, const Item& item);  // the enhancement of the copy that an attempt would take: the worn one, else the best carried one
Result can_attempt(const Character& who, const Item& item);
// `roll` and `break_roll`, both 0..1, decide the outcome; the caller draws them.
Attempt attempt(Character& who, const Item& item, double roll, double break_roll);
std::string result_text(const Attempt& attempt, std::string_view item_name);
std::string preview_text(int plus, int64_t price);

struct Repair : Result {
	int64_t cost = 0;
	int     fixed = 0;
};
int64_t repair_all_cost(const Character& who, const Table<Item>& items);
Repair  repair_all(Character& who, const Table<Item>& items);

}  // namespace Upgrade
