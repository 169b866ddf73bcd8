// Which day is today, for everything that happens once a day. The local calendar decides, not the game's; but a
// system clock that was set back never makes a used day free again.
#pragma once
#include <algorithm>
#include <cstdint>

#include "core/wall_clock.h"

namespace DayNumber {

inline constexpr int64_t NEVER = -99999;  // last used day of somebody who hasn't begun

inline int64_t today(const WallClock& clock, int64_t last_used_day) { return std::max(clock.day_number(), last_used_day); }

}  // namespace DayNumber
