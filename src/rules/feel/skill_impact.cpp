#include "rules/feel/skill_impact.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace SkillImpact {
namespace {

struct Tier {
	int64_t          below;  // of skill power
	std::string_view stop;
	double           trauma, launch;
};

constexpr Tier TIERS[] = {{100, "hit", 0.22, 0}, {200, "skill", 0.42, 0}, {350, "crit", 0.62, 3.2}, {INT64_MAX, "slam", 0.85, 4.4}};

const Tier& tier_row(int tier) { return TIERS[std::clamp(tier, 0, TIER_MAX)]; }

const Element* find(std::string_view name) {
	for (auto& element : elements())
		if (element.name == name) return &element;
	return nullptr;
}

}  // namespace

const std::vector<Element>& elements() {
	static const std::vector<Element> rows = {
		// element     colour              shape     pitch   sub   noise  trans
		{"fire",      {1, 0.45, 0.15},    "burst",  0.88, {0.9, 0.75, 0.5}},
		{"ice",       {0.55, 0.88, 1},    "shard",  1.28, {0.25, 0.15, 1}},
		{"lightning", {1, 0.95, 0.35},    "jolt",   1.45, {0, 0.9, 1}},
		{"holy",      {1, 0.92, 0.7},     "pillar", 1.15, {0.5, 0.2, 0.8}},
		{"dark",      {0.58, 0.32, 0.85}, "void",   0.72, {1, 0.5, 0.4}},
		{"poison",    {0.55, 0.9, 0.35},  "burst",  1.05, {0.45, 0.8, 0.5}},
		{"wind",      {0.7, 1, 0.88},     "slash",  1.35, {0.2, 0.95, 0.6}},
		{"slash",     {0.8, 0.95, 1},     "slash",  1.1,  {0.5, 0.5, 0.9}},
		{"pierce",    {0.95, 0.85, 1},    "spike",  1.22, {0.35, 0.3, 1}},
		{"shoot",     {0.85, 0.92, 0.75}, "spike",  1.3,  {0.4, 0.6, 1}},
		{"blunt",     {1, 0.78, 0.4},     "ring",   0.8,  {1, 0.45, 0.6}},
		{"heal",      {0.6, 1, 0.7},      "pillar", 1.2,  {0.3, 0.1, 0.5}},
		{"buff",      {0.85, 0.8, 1},     "ring",   1.18, {0.35, 0.15, 0.6}},
		{"defensive", {0.7, 0.85, 1},     "ring",   0.95, {0.7, 0.4, 0.7}},
		{"shout",     {1, 0.7, 0.75},     "ring",   1,    {0.8, 0.6, 0.5}},
		{"emotion",   {1, 0.65, 0.9},     "burst",  1.12, {0.4, 0.35, 0.7}},
	};
	return rows;
}

std::string element_of(const std::vector<std::string>& tags) {
	for (auto& element : elements())
		if (holds(tags, element.name)) return std::string(element.name);
	return "";
}

std::string_view shape_of(std::string_view element) {
	auto* found = find(element);
	return found ? found->shape : "burst";
}

double pitch_of(std::string_view element) {
	auto* found = find(element);
	return found ? clamp(found->pitch, 0.5, 2) : 1;
}

Gains audio_of(std::string_view element) {
	auto* found = find(element);
	return found ? found->gains : Gains{};
}

double impact_pitch(std::string_view element) { return clamp(blend(1, pitch_of(element), 0.5), 0.75, 1.35); }

double basic_pitch(std::string_view key) {
	struct { std::string_view key; double pitch; } rows[] = {{"heavy", 0.85}, {"slash", 1}, {"stab", 1.15}, {"blunt", 0.9}, {"bow", 1.1}};
	for (auto& row : rows)
		if (row.key == key) return row.pitch;
	return 1;
}

double semitone_ratio(double semitones) { return std::pow(2, semitones / 12); }

double varied_pitch(std::string_view element, double semitones) { return clamp(impact_pitch(element) * semitone_ratio(semitones), 0.6, 1.6); }

int pick_variant(int64_t counter, int last, int second_last, int size) {
	int n = std::max(size, 1);
	int i = static_cast<int>(StableHash::fnv31(fill("impact#%d", counter)) % n);
	if (n <= 2) return i;
	for (int tries = 0; tries < n && (i == last || i == second_last); tries++) i = (i + 1) % n;
	return i;
}

Colour color_of(const std::vector<std::string>& tags, std::string_view skill_name) {
	auto* found = find(element_of(tags));
	return found ? found->colour : hash_color(skill_name);
}

Colour hash_color(std::string_view skill_name) {
	int64_t hash = 0;
	for (char32_t c : characters(skill_name)) hash = (hash * 31 + static_cast<int64_t>(c)) % 100000;
	return from_hsv({static_cast<double>(hash % 360) / 360, 0.55, 1});
}

int tier_of(int64_t power) {
	int tier = 0;
	while (tier < TIER_MAX && power >= TIERS[tier].below) tier++;
	return tier;
}

std::string_view hitstop_kind(int tier) { return tier_row(tier).stop; }
double           trauma_of_tier(int tier) { return tier_row(tier).trauma; }
double           launch_of_tier(int tier) { return tier_row(tier).launch; }
double           burst_level(int tier) { return clamp(0.45 + 0.18 * std::clamp(tier, 0, TIER_MAX), 0, 1); }
bool             wants_ring(int tier) { return tier >= 2; }
bool             wants_scorch(int tier) { return tier >= 2; }

double scorch_size(int tier) { return clamp(1.2 + 0.5 * std::clamp(tier, 0, TIER_MAX), 0.5, 6); }

Colour scorch_color(std::string_view element) {
	auto*  found = find(element);
	Colour c     = found ? found->colour : Colour{0.5, 0.5, 0.5};
	return {c.r * 0.22 + 0.03, c.g * 0.22 + 0.025, c.b * 0.22 + 0.025};
}

double scorch_seed(int64_t counter) { return static_cast<double>(StableHash::fnv31(fill("scorch#%d", counter)) % 1000) * 0.1; }

double scorch_fade(double age) { return age <= 0 ? 1 : clamp(SCORCH_SEC - age, 0, 1); }

int    trail_points(bool light) { return light ? 7 : 14; }
double trail_alpha(double age) { return age <= 0 ? 1 : age >= TRAIL_SEC ? 0 : std::pow(1 - age / TRAIL_SEC, 1.6); }
double ult_charge_sec(bool light) { return light ? 0.22 : 0.3; }
int    ult_burst_count(int hits) { return std::clamp(hits, 0, 6); }

}  // namespace SkillImpact
