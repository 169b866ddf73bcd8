// The attack from the air: a dive straight down that strikes all around, the harder the higher the fall.
#pragma once
#include <cstdint>
#include <string_view>

namespace Plunge {

inline constexpr double MIN_FALL     = 1.2;   // m; less is no plunge
inline constexpr double MAX_FALL     = 12;    // m; more counts as this
inline constexpr double DIVE_SPEED   = -18;   // m/s
inline constexpr double DIVE_MIN_AIR = 0.12;  // s in the air before a dive
inline constexpr double KNOCKBACK    = 1.8;   // ×

double  clamp_fall(double fall);
bool    qualifies(double fall);
double  multiplier(double fall);
double  radius(double fall);                     // m
int64_t damage(int64_t base, double fall);
constexpr double poise_hit(double weapon_poise) { return weapon_poise > 0 ? weapon_poise * 2 : 0; }
double  impact_level(double fall);               // how strong the effects are: 0, or 0.4..1
std::string_view shout(double fall);

}  // namespace Plunge
