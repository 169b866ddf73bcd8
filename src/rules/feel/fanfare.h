// The cheer for a new level: how its banner pops, holds and fades, how the pillar of light rises, and what the banner tells.
#pragma once
#include "core/colour.h"
#include "core/rect.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Fanfare {

inline constexpr double SEC           = 2.4;  // real s, life of the banner
inline constexpr double PILLAR_H      = 6;    // m
inline constexpr double RETRIGGER_SEC = 1.5;  // a level-up sooner than this after the last one (real seconds) gets no new pillar of light
inline constexpr Colour COLOR{1, 0.85, 0.35};

double title_scale(double t);
double alpha(double t);
double ring_radius(double short_side, double t);  // of the screen
double ring_alpha(double t);
double pillar_alpha(double t);
double pillar_scale(double t);  // × height

struct Stats {
	int64_t hp, attack, defense;
};
std::vector<std::string> stat_lines(const Stats& from, const Stats& to);  // only what has changed

// Where the banner stands. `safe`: the part of the screen that nothing covers; empty means the whole screen. `scale`: the
// UI's.
Rect layout(Vec2 viewport, const Rect& safe, double scale);

}  // namespace Fanfare
