#include "rules/feel/fx_rules.h"

#include "core/geometry.h"

#include <algorithm>

namespace FxRules {
namespace {

struct Kind {
	std::string_view name;
	Burst            burst;
	double           hot;         // share of white in a newborn particle
	bool             luxury = false;  // only with the full burst scale
};

constexpr Kind KINDS[] = {
	//            amount life  speed size  grav spread colour                      hot
	{"slam_dust",   {26, 0.85, 6,    0.55, -2,   82, {0.62, 0.52, 0.38, 0.85}}, 0.28},
	{"hit_spark",   {6,  0.26, 4.5,  0.16, -6,   55, {1, 0.92, 0.55, 0.95}},    0.75},
	{"crit_spark",  {12, 0.34, 6.5,  0.22, -6,   70, {1, 0.45, 0.3, 0.95}},     0.7},
	{"death_poof",  {10, 1.1,  1.6,  0.7,  0.8,  45, {0.7, 0.7, 0.74, 0.65}},   0.18},
	{"skill_burst", {18, 0.5,  7.5,  0.32, -4,   75, {0.7, 0.92, 1, 0.95}},     0.65},
	{"ult_nova",    {34, 0.9,  10,   0.5,  -3,   85, {1, 0.85, 0.35, 0.95}},    0.72},
	{"debris",      {14, 0.75, 9,    0.14, -16,  42, {0.46, 0.39, 0.3}},        0.22},
	{"step_dust",   {4,  0.45, 1.4,  0.26, -1.2, 35, {0.66, 0.58, 0.46, 0.5}},  0.2, true},
	// Each element of a skill flies in its own way: flames and bubbles rise, ice drops, lightning is gone at once, blunt
	// weapons raise dust, and blades throw few sparks.
	{"fire",        {22, 0.6,  4.5,  0.38, 7,    60, {1, 0.45, 0.15, 0.95}},    0.3},
	{"ice",         {18, 0.55, 8,    0.32, -17,  55, {0.55, 0.88, 1, 0.95}},    0.5},
	{"lightning",   {20, 0.28, 10,   0.36, 0,    90, {1, 0.95, 0.35, 0.95}},    0.65},
	{"holy",        {18, 0.8,  3.2,  0.3,  4,    60, {1, 0.92, 0.7, 0.95}},     0.7},
	{"dark",        {16, 0.65, 3.6,  0.46, 0,    90, {0.58, 0.32, 0.85, 0.95}}, 0},
	{"blunt",       {14, 0.55, 7,    0.4,  -9,   80, {1, 0.78, 0.4, 0.95}},     0},
	{"slash",       {8,  0.3,  6,    0.18, -6,   75, {0.8, 0.95, 1, 0.95}},     0.65},  // few sparks, because the blade's trail already shows the cut
	{"pierce",      {6,  0.3,  7,    0.16, -6,   75, {0.95, 0.85, 1, 0.95}},    0.65},
	{"shoot",       {6,  0.3,  7,    0.16, -6,   75, {0.85, 0.92, 0.75, 0.95}}, 0.65},
	{"wind",        {12, 0.4,  9,    0.24, 0,    90, {0.7, 1, 0.88, 0.95}},     0.5},
	{"poison",      {14, 0.9,  2.6,  0.3,  3,    70, {0.55, 0.9, 0.35, 0.95}},  0.2},
	{"heal",        {12, 0.9,  2.4,  0.32, 3,    60, {0.5, 1, 0.6, 0.95}},      0.3},
	{"emotion",     {10, 0.9,  3,    0.36, 2,    75, {1, 0.5, 0.75, 0.95}},     0.15},
};
constexpr double HOT_DEFAULT = 0.45;
constexpr int    AMOUNT_MIN = 2, AMOUNT_MAX = 48;

constexpr Light LIGHTS[] = {{0, 0}, {0, 0}, {4, 7}, {6, 10}}, LIGHT_ULT = {9, 16};  // by tier

const Kind* find(std::string_view name) {
	for (auto& kind : KINDS)
		if (kind.name == name) return &kind;
	return nullptr;
}

double share(double t, double seconds) { return clamp(t / seconds, 0, 1); }

}  // namespace

std::optional<Burst> config(std::string_view name, double juice_level, double burst_scale, double level) {
	const Kind* kind  = find(name);
	double      juice = clamp(juice_level, 0, 1), blow = clamp(level, 0, 1);
	if (!kind || juice <= 0 || burst_scale <= 0 || (kind->luxury && burst_scale < 1)) return {};

	Burst burst  = kind->burst;
	double amount = round_half_away(burst.amount * burst_scale * juice * (0.55 + 0.45 * blow));
	if (amount < AMOUNT_MIN) return {};
	burst.amount = static_cast<int>(std::min<double>(amount, AMOUNT_MAX));
	burst.speed *= 0.7 + 0.5 * blow;
	burst.size *= 0.85 + 0.3 * blow;
	return burst;
}

std::string_view burst_of(std::string_view element) { return find(element) ? element : "skill_burst"; }

std::pair<Colour, Colour> ramp_colors(std::string_view name, const Colour& color) {
	const Kind* kind = find(name);
	return {color.lightened(kind ? kind->hot : HOT_DEFAULT), color.times({0.72, 0.62, 0.58, 0})};
}

double ring_radius(double from_radius, double t) { return from_radius * (0.25 + 1.05 * share(t, RING_SEC)); }
double ring_alpha(double t) { return (1 - share(t, RING_SEC)) * 0.75; }
double nova_radius(double to_radius, double t) {
	return std::max(to_radius, 0.5) * (0.12 + 0.88 * (1 - std::pow(1 - share(t, NOVA_SEC), 2.2)));
}
double nova_alpha(double t) { return std::pow(1 - share(t, NOVA_SEC), 1.8) * 0.55; }

std::optional<Light> impact_light(int tier, bool light_gfx, bool ult) {
	Light light = ult ? LIGHT_ULT : LIGHTS[std::clamp(tier, 0, 3)];
	if (light.energy <= 0) return {};
	if (light_gfx) return Light{light.energy * 0.6, light.range * 0.7};
	return light;
}

double light_fade(double t) {
	double left = 1 - share(t, LIGHT_SEC);
	return left * left;
}

}  // namespace FxRules
