// The number of today, for everything that happens once a day. It goes by the calendar of the player's computer, not by
// the game's. A player who sets the computer's clock back can't use a day twice. But a last used day that lies more than
// a year ahead is ignored: the clock was wrong then, and the player would have to wait for years. Not so when the clock shows a
// time before the game was made: then it is wrong now, as in an old computer that wakes up in the year 2000.
#pragma once
#include <algorithm>
#include <cstdint>

#include "core/wall_clock.h"

namespace DayNumber {

inline constexpr int64_t BELIEVED = 365;    // days ahead of the calendar
inline constexpr int64_t MADE     = 20089;  // the first day of 2025

inline int64_t today(const WallClock& clock, int64_t last_used_day) {
	const int64_t now = clock.day_number();
	return now >= MADE && last_used_day > now + BELIEVED ? now : std::max(now, last_used_day);
}

}  // namespace DayNumber
