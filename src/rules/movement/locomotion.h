// How the player's body speeds up, brakes, jumps and falls.
#pragma once
#include "core/geometry.h"

namespace Locomotion {

inline constexpr double GRAVITY       = 9.8;   // m/s², before the factors below
inline constexpr double ACCEL         = 46;    // m/s² toward a wanted ground velocity
inline constexpr double BRAKE         = 38;    // m/s² toward standing
inline constexpr double COYOTE_SEC    = 0.1;   // s after walking off an edge in which one can still jump
inline constexpr double JUMP_BUF_SEC  = 0.12;  // a jump that was asked for in the air still happens if the body lands within this time
inline constexpr double RISE_MULT     = 2.4;   // × gravity: rising with the jump held
inline constexpr double CUT_MULT      = 4.5;   // rising after letting go: a short hop
inline constexpr double FALL_MULT     = 3.4;
inline constexpr double FALL_MAX      = 30;    // m/s
inline constexpr double JUMP_SPEED    = 8.1;   // m/s: a held jump rises 1.4 m
inline constexpr double GUARD_SINK    = 0.9;   // m: a body whose middle is less than this above the ground has its feet in the ground
inline constexpr double GUARD_LIFT    = 1.0;   // m above the ground where such a body is put
inline constexpr double GUARD_MAX_SEC = 6;     // s in the air after which the ground guard gives up

double gravity_scale(double rising, bool jump_held = true);
double clamp_fall(double rising);
Vec2   accel_toward(Vec2 now, Vec2 wanted, double step);  // changes the speed by at most `step`, never past `wanted`
bool   can_jump(bool on_floor, double air_time);
bool   jump_buffered(int64_t pressed_ms, int64_t now_ms);  // pressed_ms -1: nothing pressed

// After a warp the ground may not be there yet. So in each step a body that has sunk is lifted, until it touches a floor.
struct GuardStep {
	double y    = 0;      // the height at which its middle belongs
	bool   lift = false;  // it has to be moved there
	bool   keep = false;  // go on guarding
	double held = 0;      // s in the air so far
};
GuardStep guard_step(double y, double ground, bool on_floor, double held, double step);

struct Jump {
	double peak = 0, air = 0, rise = 0;  // m, s until the landing, s until the peak
};
Jump   simulate_jump(bool held = true, double hold_sec = 99, double step = 1.0 / 120);
double time_to_speed(double target, double step = 1.0 / 60);  // s from rest

}  // namespace Locomotion
