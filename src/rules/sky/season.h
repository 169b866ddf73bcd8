// Four seasons of three game days each, and how each one looks. During the last 15 % of a season everything blends into
// the look of the next, so nothing changes suddenly.
#pragma once
#include <string>

#include "core/colour.h"

namespace Season {

enum Id { Spring, Summer, Autumn, Winter };
enum class Fall { Petal, Rain, Leaf, Snow };  // what comes down from the sky

inline constexpr int SEASON_DAYS = 3;

struct Look {
	const char* name;
	const char* symbol;  // shown before the date
	Colour      foliage, ground, sky_top, sky_horizon, fog;
	double      fog_density;
	Colour      accent, flowers[3];
	Fall        fall;
	Colour      fall_color;
	double      snow;         // 0..1: how far the snow line comes down
	double      bright, sat;  // of leaves and grass
	double      grow_rate;    // of crops
	const char* notice;       // the message on its first day
};

const Look& look(Id season);

Id     of_day(int day);  // days since the clock began
Id     current(double clock);
Id     next(Id season);
int    day_in_season(double clock);  // 1..3
double progress(double clock);       // 0..1
double blend_weight(double clock);   // how much of the next season already shows

Colour color_now(double clock, Colour Look::* which);
double value_now(double clock, double Look::* which);

Colour foliage_tint(Id season);         // for the leaf shaders; alpha carries the saturation, channels may exceed 1
Colour foliage_tint_now(double clock);

std::string label(double clock);  // "♣ 봄 2일째"

}  // namespace Season
