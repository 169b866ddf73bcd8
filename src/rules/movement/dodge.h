// The dodge roll. All times are seconds of the real clock, so that slow motion doesn't make a roll longer; -1 means
// "never".
#pragma once

namespace Dodge {

inline constexpr double FRAME        = 1.0 / 60;
inline constexpr double IFRAME_SEC   = 13 * FRAME;  // unhurt from the start of a roll
inline constexpr double TOTAL_SEC    = 21 * FRAME;
inline constexpr double COOLDOWN_SEC = 0.8;         // from the end of a roll to the next
inline constexpr double DISTANCE     = 3.5;         // m
inline constexpr double BUFFER_SEC   = 4 * FRAME;   // a roll that was asked for during the cooldown still happens if the cooldown ends within this time
inline constexpr double TAP_SEC      = 0.25;        // s: when the guard button is let go sooner than this, the player rolls

double speed();                                   // m/s, before speed_mult
double speed_mult(double progress);               // fast off, slow to a stop
bool   is_invincible(double now, double start);
bool   is_rolling(double now, double start);
double progress(double now, double start);        // 0..1; 1 without a roll
double ready_at(double start);
bool   can_start(double now, double last_start);
bool   buffer_alive(double now, double wanted_at);
bool   is_tap(double held);

}  // namespace Dodge
