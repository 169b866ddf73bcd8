// The number of today, for everything that happens once a day. It goes by the calendar of the player's computer, not by
// system clock that was set back never makes a used day free again. Only a day more than a year ahead isn't believed:
// that clock was wrong, and its owner would wait for years.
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
