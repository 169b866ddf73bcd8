// Signs that both maps draw alike.
#pragma once
#include "engine/ui/painter.h"

namespace MapMarks {

inline constexpr Colour ME{0.45, 1, 0.45}, FRIEND{0.3, 0.92, 0.95}, WAY{1, 0.82, 0.3}, FELL{0.86, 0.24, 0.24};

void heading(Painter& painter, Vec2 at, double facing, double length);  // an arrow; radians, looks along (-sin, -cos)
void flag(Painter& painter, Vec2 foot, double height);                  // marks the player's goal
void cross(Painter& painter, Vec2 at, double reach, double width);      // marks the place where the player died

}  // namespace MapMarks
