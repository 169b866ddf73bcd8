// Tells whether somebody is near enough, and in the right direction, to be hit.
#pragma once
#include "core/geometry.h"

namespace Aim {

inline constexpr double RANGE  = 3.2;   // m; heights don't count here
inline constexpr double ARC    = 0.25;  // cosine: 75° to either side
inline constexpr double HEIGHT = 3;     // m up or down

bool can_hit(const Vec3& from, const Vec3& to, const Vec3& forward, double range = RANGE, double arc = ARC);

}  // namespace Aim
