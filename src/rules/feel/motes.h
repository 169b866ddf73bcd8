// Gold and experience of a kill are shown as glowing dots: they hop out of the monster in a ring, then fly into the player
// who earned them. The same key gives the same paths on every machine.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace Motes {

inline constexpr double POP_SEC = 0.22, FLY_SEC = 0.52;
inline constexpr double TOTAL_SEC = POP_SEC + FLY_SEC;  // s until they arrive; the coin sound is played then

struct Mote {
	Vec3   dir;    // over the ground
	double delay;  // s
	bool   gold;   // gold; otherwise experience
};

int               count(int64_t gold, int64_t exp, double juice = 1, bool light_gfx = false);
std::vector<Mote> plan(std::string_view key, int n, double gold_share = 0.5);
Colour            color_of(const Mote& mote);

// t: s since the first one started; each mote starts after its own delay.
Vec3   pos_at(const Vec3& start, const Vec3& target, const Mote& mote, double t);
double scale_at(const Mote& mote, double t);  // 0: not to be seen
bool   done(const Mote& mote, double t);

}  // namespace Motes
