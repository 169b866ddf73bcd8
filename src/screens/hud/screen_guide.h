// The way to a place: an arrow at the edge of the screen while the place isn't in sight, and the line that pops up when
// a quest gets on.
#pragma once
#include "core/rect.h"
#include "rules/character/learned.h"

namespace ScreenGuide {

inline constexpr double EDGE_MARGIN = 48, BOTTOM_EXTRA = 86, ARROW = 22;  // px, × the scale
inline constexpr double POPUP_SEC = 2.2;  // s

struct Pose {
	Vec2   at{0, 0};
	double angle   = 0;  // radians, clockwise from the right
	bool   clamped = false;  // false: the place itself is in sight
};
Pose place(const Vec2& viewport, const Rect& safe, double scale, const Vec2& point, bool behind);

// Where a place lies on the screen of an eye that looks level along `yaw`; true: behind it.
std::pair<Vec2, bool> project(const Vec2& viewport, double yaw, const Vec2& way);

std::string quest_line(const ActiveQuest& quest, std::string_view target_name);

double popup_alpha(double age);
double popup_scale(double age);

}  // namespace ScreenGuide
