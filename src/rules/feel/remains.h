// What a slain monster leaves: boxes in its colour that burst up, tumble, lie still, and sink into the ground. The same
// monster and kill count give the same pieces on every machine.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace Remains {

inline constexpr double LIFE_SEC = 6;

struct Piece {
	Vec3   size;   // m
	Vec3   dir;    // the direction in which it starts; its length is below 1
	double spin;   // rad/s
	double delay;  // s
	double speed;  // m/s
};

struct State {
	Vec3   off{0};    // m from where the monster stood
	Vec3   rot{0};    // rad
	double scale = 0; // 0: not to be seen
};

int max_sites(bool light_gfx);
int piece_budget(bool light_gfx);  // how many pieces one monster leaves

Vec3               piece_shape(std::string_view kind, double u);  // kind of body; u: 0..1
std::vector<Piece> plan(std::string_view monster_id, std::string_view kind, int64_t counter, int budget);
State              piece_state(const Piece& piece, double t, double life = LIFE_SEC);
Colour             piece_color(const Colour& tint);

}  // namespace Remains
