// How idle monsters stroll and pause, notice and forget, and how a hunting pack keeps apart.
// Each walks the same way after every reload: its key and the number of the waypoint decide. Places are x and z.
#pragma once
#include "core/geometry.h"

#include <string>
#include <vector>

namespace MobWander {

inline constexpr double SPEED       = 0.4;  // × walking speed
inline constexpr double NOTICE      = 0.6;  // s of standing still when it sees somebody
inline constexpr double NO_ATTACK   = 1.4;  // s from noticing to the first attack
inline constexpr double SEP_RADIUS  = 1.7;  // m that a pack keeps apart

// The next place to which it strolls: near `home`, or, with a leash (radius above 0), anywhere inside that.
Vec2   waypoint(const std::string& key, int step, const Vec2& center, double radius, const Vec2& home);
double wait(const std::string& key, int step);  // s there
inline bool arrived(const Vec2& at, const Vec2& waypoint) { return glm::distance(at, waypoint) <= 0.7; }

double notice_scale(double since);  // × the size of the "!"
bool   loses(double distance, double chase_range);
Vec2   separation(const Vec2& at, const std::vector<Vec2>& others, double radius = SEP_RADIUS);  // 0..1 long

}  // namespace MobWander
