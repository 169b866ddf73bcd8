// A stamp for each day on which one plays: a card with thirty of them, and gold for playing several days in a row.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/sky/day_number.h"

namespace Attendance {

inline constexpr int     STAMP_GOAL = 30;
inline constexpr int64_t FULL_GOLD  = 30000;               // for a full card, beside an egg and potions
inline constexpr int     STREAK_GOLD[] = {30, 50, 100};    // days in a row that pay once in each streak
inline constexpr int64_t STREAK_GOLD_AMOUNT = 10000;
inline constexpr int     FOREVER_FROM = 200;               // days in a row from which every day pays

inline int64_t today(const WallClock& clock, const CharacterState& state) { return DayNumber::today(clock, state.attend.day); }

int  stamps(const CharacterState& state);  // on the card
bool can_check_in(const CharacterState& state, int64_t day);
int64_t     forever_gold(int64_t streak);  // a day
std::string status_text(const CharacterState& state, int64_t day);

struct CheckIn {
	bool             ok = false;   // false: there is a stamp for this day already
	bool             full = false; // the card is full, and a new one begins
	std::vector<int> marks;        // days in a row that were just paid
	Texts            lines;        // for the player, in order
};
CheckIn check_in(Character& who, int64_t day);  // stamps and pays

}  // namespace Attendance
