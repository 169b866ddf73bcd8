// Which day is today, for everything that happens once a day. The local calendar decides, not the game's; but a
// system clock that was set back never makes a used day free again.
#pragma once
#include <algorithm>
#include <cstdint>

#include "core/wall_clock.h"

namespace DayNumber {

inline int64_t today(const WallClock& clock, int64_t last_used_day) { return std::max(clock.day_number(), last_used_day); }

}  // namespace DayNumber
