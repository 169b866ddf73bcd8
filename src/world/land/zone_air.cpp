/*
 * Finds the air at a place as the weighted mean of the table rows of nearby zones, with a share
 * that fades to 0 in the open land.
 */
#include "world/land/zone_air.h"

#include <algorithm>

namespace {

constexpr double OVER = 25;  // m over which one zone's air changes into the next

struct Row {
	std::string_view zone;
	ZoneAir          air;
};
constexpr Row AIRS[] = {
	//                     haze                thick   light               sun   glow
	{"rabbit_meadow",   {1, {0.96, 0.9, 0.7},   0.0035, {1.06, 1.0, 0.86},  1.08, 0.05}},
	{"sludge_marsh",    {1, {0.56, 0.64, 0.4},  0.0150, {0.9, 1.0, 0.74},   0.6,  0.2}},
	{"ruined_mine",     {1, {0.66, 0.6, 0.54},  0.0075, {1.0, 0.94, 0.86},  0.8,  0.05}},
	{"howling_forest",  {1, {0.42, 0.58, 0.5},  0.0120, {0.8, 0.96, 0.88},  0.62, 0.1}},
	{"bandit_ridge",    {1, {0.88, 0.74, 0.5},  0.0070, {1.08, 0.96, 0.78}, 1.0,  0.05}},
	{"frost_highland",  {1, {0.86, 0.93, 1.0},  0.0135, {0.86, 0.95, 1.1},  0.75, 0.25}},
	{"coral_shore",     {1, {0.62, 0.9, 0.92},  0.0040, {1.02, 1.04, 1.02}, 1.1,  0.1}},
	{"clockwork_ruins", {1, {0.84, 0.7, 0.42},  0.0095, {1.06, 0.92, 0.7},  0.85, 0.1}},
	{"ashen_volcano",   {1, {0.7, 0.42, 0.28},  0.0130, {1.2, 0.86, 0.62},  0.8,  0.45}},
	{"void_rift",       {1, {0.46, 0.32, 0.66}, 0.0120, {0.86, 0.74, 1.12}, 0.55, 0.5}},
};

}  // namespace

// Where the air of several zones overlaps, it is a mixture.
ZoneAir air_at(const GameData& data, const Vec3& at) {
	ZoneAir mix;
	double  sum = 0;
	for (auto& [id, air] : AIRS) {
		const Zone* zone = data.zones.find(id);
		// The weight is 1 up to the zone's radius, 0.5 at 12.5 m past it and 0 from 25 m on; an id
		// that the game data lacks weighs nothing.
		double      here = zone ? 1 - smoothstep(0, OVER, flat_distance(at, zone->origin) - zone->radius) : 0;
		if (here <= 0) continue;
		sum += here;
		// The first zone found gets part 1 and so replaces the defaults of mix. With weights 1 and
		// 0.5 the second then gets 0.5 / 1.5, a third, which keeps the mean right.
		double part = here / sum;
		mix = {std::min(sum, 1.0), mix.haze.mixed(air.haze, part), blend(mix.thick, air.thick, part), mix.light.mixed(air.light, part), blend(mix.sun, air.sun, part),
		       blend(mix.glow, air.glow, part)};
	}
	return mix;
}
