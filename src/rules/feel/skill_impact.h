// The character of a hit: from a skill's tags its element, from its power a tier, and from both
// colour, pitch, shake, marks on the ground and the timing of the ultimate.
#pragma once
#include "core/colour.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace SkillImpact {

struct Gains {
	double sub = 0.6, noise = 0.5, trans = 0.8;  // how loud the layers of an impact's sound are
};

struct Element {
	std::string_view name;
	Colour           colour;
	std::string_view shape;  // of the strokes that cross the screen
	double           pitch;
	Gains            gains;
};

const std::vector<Element>& elements();  // in this order: a skill with tags of several elements counts as the first of them

inline constexpr int    TIER_MAX       = 3;
inline constexpr double SCORCH_SEC     = 8;    // life of a burnt mark; whole until its last second
inline constexpr double TRAIL_SEC      = 0.18; // s that one piece of a weapon's trail is seen
inline constexpr double ULT_LAUNCH     = 6;    // m/s upward for all that the ultimate hits

inline constexpr double PITCH_POOL[]     = {-1, -0.6, -0.25, 0.25, 0.6, 1};  // semitones
inline constexpr double PITCH_POOL_ULT[] = {-0.5, -0.25, 0, 0.25, 0.5};

std::string      element_of(const std::vector<std::string>& tags);  // "" when none of the tags is one
std::string_view shape_of(std::string_view element);
double           pitch_of(std::string_view element);
Gains            audio_of(std::string_view element);
double           impact_pitch(std::string_view element);
double           basic_pitch(std::string_view key);
double           semitone_ratio(double semitones);
double           varied_pitch(std::string_view element, double semitones);
int              pick_variant(int64_t counter, int last, int second_last, int size);  // neither of the two before
Colour           color_of(const std::vector<std::string>& tags, std::string_view skill_name);
Colour           hash_color(std::string_view skill_name);

int              tier_of(int64_t power);
std::string_view hitstop_kind(int tier);
double           trauma_of_tier(int tier);
double           burst_level(int tier);
double           launch_of_tier(int tier);  // m/s
bool             wants_ring(int tier);
bool             wants_scorch(int tier);

double scorch_size(int tier);  // m
Colour scorch_color(std::string_view element);
double scorch_seed(int64_t counter);
double scorch_fade(double age);

int    trail_points(bool light = false);
double trail_alpha(double age);
double ult_charge_sec(bool light = false);
int    ult_burst_count(int hits);

}  // namespace SkillImpact
