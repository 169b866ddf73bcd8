// The number of today, for everything that happens once a day. It goes by the calendar of the player's computer, not by
// the game's. When the computer's clock is set back, a used day doesn't become free again. Only when the last used day lies
// more than a year ahead, it doesn't count: the clock was wrong then, and its owner would have to wait for years.
#pragma once
#include <algorithm>
#include <cstdint>

#include "core/wall_clock.h"

namespace DayNumber {

inline constexpr int64_t BELIEVED = 365;  // days ahead of the calendar

inline int64_t today(const WallClock& clock, int64_t last_used_day) {
	const int64_t now = clock.day_number();
	return last_used_day > now + BELIEVED ? now : std::max(now, last_used_day);
}

}  // namespace DayNumber
