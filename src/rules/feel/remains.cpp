#include "rules/feel/remains.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace Remains {
namespace {

constexpr double SINK_SEC = 1.5, SINK = 0.25;  // s, m
constexpr double GRAVITY  = 14;                // m/s²
constexpr double SPEED    = 2.6;               // m/s
constexpr double SPIN     = 7;                 // rad/s

// A piece's size is `least` + u × `more`.
struct Shape {
	std::string_view kind;
	Vec3             least, more;
};
const Shape SHAPES[] = {
	{"skeleton", {0.1, 0.44, 0.1},   {0, 0.22, 0}},        // long thin bones
	{"golem",    {0.26, 0.22, 0.26}, {0.18, 0.14, 0.18}},
	{"slime",    {0.22, 0.18, 0.22}, {0.14, 0.1, 0.14}},
	{"bird",     {0.2, 0.05, 0.14},  {0.14, 0, 0.1}},      // feathers
	{"",         {0.16, 0.14, 0.16}, {0.16, 0.16, 0.16}},  // everybody else
};

}  // namespace

int max_sites(bool light_gfx) { return light_gfx ? 5 : 12; }
int piece_budget(bool light_gfx) { return light_gfx ? 4 : 7; }

Vec3 piece_shape(std::string_view kind, double u) {
	auto* shape = std::find_if(std::begin(SHAPES), std::end(SHAPES) - 1, [&](auto& s) { return s.kind == kind; });
	return shape->least + shape->more * u;
}

std::vector<Piece> plan(std::string_view monster_id, std::string_view kind, int64_t counter, int budget) {
	const std::string key  = fill("%s#%d", monster_id, counter);
	const auto        unit = [&](int salt) { return static_cast<double>(StableHash::fnv(fill("%s#%d", key, salt)) % 100003) / 100002; };

	std::vector<Piece> pieces(static_cast<size_t>(std::clamp(budget, 1, 16)));
	int                salt = 0;
	for (Piece& piece : pieces) {
		double angle = unit(salt + 1) * TAU;
		double up    = 0.55 + 0.45 * unit(salt + 2);
		double side  = 1 - 0.6 * up;
		piece        = {
			.size  = piece_shape(kind, unit(salt + 3)),
			.dir   = {std::cos(angle) * side, up, std::sin(angle) * side},
			.spin  = (2 * unit(salt + 4) - 1) * SPIN,
			.delay = 0.12 * unit(salt + 5),
			.speed = SPEED * (0.6 + 0.8 * unit(salt + 6)),
		};
		salt += 7;
	}
	return pieces;
}

State piece_state(const Piece& piece, double t, double life) {
	double flown = t - piece.delay;
	if (flown < 0 || t >= life) return {};

	// The piece flies along a parabola until it lands, and then lies still.
	double rise  = piece.dir.y * piece.speed;
	double lands = std::max(2 * rise / GRAVITY, 0.0);
	double air   = std::min(flown, lands);
	State  state;
	state.off    = {piece.dir.x * piece.speed * air, std::max(rise * air - GRAVITY * air * air / 2, 0.0), piece.dir.z * piece.speed * air};
	state.rot    = Vec3{0.6, 1, 0.3} * (piece.spin * air);
	state.scale  = 1;

	double sinks_at = std::max(life - SINK_SEC, 0.0);
	if (t >= sinks_at) {
		double sunk = (t - sinks_at) / (life - sinks_at);
		state.scale = 1 - sunk;
		state.off.y -= SINK * sunk;
	}
	return state;
}

Colour piece_color(const Colour& tint) { return tint.darkened(0.35); }

}  // namespace Remains
