// Where the village's houses, market stalls and crates stand: on rings round the plaza, and not in the way of each other,
// of fixed places, or of the roads to the hunting zones. x and z in metres from the world's origin.
#pragma once
#include <string>
#include <vector>

#include "core/geometry.h"

class Random;

namespace VillagePlan {

inline constexpr Vec2   PLAZA{0, 6};     // middle of the rings
inline constexpr double FENCE_R   = 52;  // round the origin
inline constexpr double HOUSE_R   = 7.2;
inline constexpr double STALL_R   = 2.4;
inline constexpr double CRATE_R   = 1.2;
inline constexpr double BUSH_R    = 1.4;
inline constexpr double ROAD_HALF = 3.5;

struct Circle {
	double x, z, r;
};
using Circles = std::vector<Circle>;

const Circles& fixed_places();  // houses, crates and bushes keep clear of these
const Circles& stall_blocks();  // stalls keep clear of these. Unlike houses, they may stand on the plaza's rim

struct Plan {
	Circles houses, stalls, crates;
	Circles placed;  // all of them
};

// `roads` are directions from the origin. Without `dice` no crates are placed.
Plan plan(const std::vector<Vec2>& roads, Random* dice = nullptr);

bool fits(Circle spot, const Circles& placed, const Circles& blocks = fixed_places());
bool on_road(Circle spot, const std::vector<Vec2>& roads);

}  // namespace VillagePlan
