// Orbs for what a kill has paid: gold and experience hop out of the monster in a ring and swoop into whoever earned them.
// The same key gives the same paths everywhere.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace Motes {

inline constexpr double POP_SEC = 0.22, FLY_SEC = 0.52;
inline constexpr double TOTAL_SEC = POP_SEC + FLY_SEC;  // when they arrive; the coin rings then

struct Mote {
	Vec3   dir;    // over the ground
	double delay;  // s
	bool   gold;   // else experience
};

int               count(int64_t gold, int64_t exp, double juice = 1, bool light_gfx = false);
std::vector<Mote> plan(std::string_view key, int n, double gold_share = 0.5);
Colour            color_of(const Mote& mote);

// t: s since they all began; each starts after its own delay.
Vec3   pos_at(const Vec3& start, const Vec3& target, const Mote& mote, double t);
double scale_at(const Mote& mote, double t);  // 0: not to be seen
bool   done(const Mote& mote, double t);

}  // namespace Motes
