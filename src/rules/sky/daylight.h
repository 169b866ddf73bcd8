// What the sky and the light do in the course of a day. Every curve takes t, the fraction of the game day
// (GameTime::day_progress). t = 0 is five in the morning, and daytime takes 78 % of the real time.
#pragma once
#include <string>
#include <string_view>

#include "core/colour.h"
#include "core/geometry.h"

namespace Daylight {

inline constexpr double SUNRISE          = 6.0;     // hours
inline constexpr double SUNSET           = 19.5;
inline constexpr double FOG_DENSITY_BASE = 0.0018;

double hour(double t);  // 0 up to 24
double t_of_hour(double hour);

double sun_altitude(double t);      // −0.8..1, the sine of the sun's height
Vec3   sun_rotation_deg(double t);  // pitch, yaw, 0; by night the same light is the moon's
double daylight(double t);          // 0..1
double sun_or_moon(double t);       // how much of their light arrives: 0 at sunrise and sunset, when one takes over from the other on the opposite side
bool   is_night(double t);
double horizon_glow(double t);      // 1 at sunrise and sunset
double night_alpha(double t);       // how visible stars and moon are
Vec3   moon_dir(double t);          // from the viewer; toward the source of the light, never far above the horizon

Colour sun_color(double t);
double sun_energy(double t);
double shadow_opacity(double t);

Colour sky_top(double t);
Colour sky_horizon(double t);
double sky_curve(double t);
double ambient_energy(double t);

Colour fog_color(double t);
double fog_density(double t);
double fog_extra(double t);  // what the hour adds to the season's fog

double exposure(double t);
double grade_saturation(double t);
double grade_contrast(double t);

double      brightness_factor(std::string_view mode);  // "dark", "normal" or "bright", from the settings
std::string clock_text(double t);
std::string phase_name(double t);

}  // namespace Daylight
