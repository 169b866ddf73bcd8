// Leads the player to a place: with an arrow at the edge of the screen while the place is out of sight. Also the line that
// pops up when a quest makes progress.
#pragma once
#include <array>
#include <vector>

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

// As near to `edge` as something that reaches `half` px to each side can be without touching a plate, on the way from there
// to the middle. If nothing is free, it stays at the edge.
Vec2 beside(const std::vector<Rect>& plates, const Vec2& edge, const Vec2& middle, double half);

// The arrow's outline: its tip, then round its head and its shaft. Without a shaft any of the three corners could be the tip.
std::array<Vec2, 7> arrow(const Pose& pose, double size);

// Where on the screen a place would be seen by a camera that looks level in the direction `yaw`. The flag is true when the
// place is behind the camera.
std::pair<Vec2, bool> project(const Vec2& viewport, double yaw, const Vec2& way);

std::string quest_line(const ActiveQuest& quest, std::string_view target_name);

double popup_alpha(double age);
double popup_scale(double age);

}  // namespace ScreenGuide
