// In the water: when one swims, how one rises and sinks, and how a swimmer's body is held. Angles are radians; a negative
// lean is forward. `phase` is the radians of one stroke.
#pragma once

namespace Swim {

inline constexpr double SWIM_DEPTH   = 1.6;   // m of water in which one begins to swim
inline constexpr double FLOAT_UNDER  = 0.35;  // m from the surface down to the feet of a floating body
inline constexpr double KEEP_DEPTH   = 0.05;  // m: when the water reaches no higher than this above their feet, a swimmer stops swimming
inline constexpr double WADE_SLOW    = 0.62;  // × speed
inline constexpr double SWIM_SLOW    = 0.95;
inline constexpr double BUOYANCY     = 3.2;   // m/s for each m off the float level
inline constexpr double STROKE_SPEED = 3;     // m/s up or down
inline constexpr double LIFT_MAX     = 4.5;   // m/s

bool   deep_enough(double column);                            // m from the ground to the surface
double lift(double target, double feet, double stroke);       // m/s to steer for; stroke: -1 down, 1 up
double prone_angle(bool swimming, double stroke = 0, bool attacking = false);
double stroke_angle(double phase, bool right);                // of the arm
double sweep_angle(double phase, bool right);                 // the arm's opening to its side
double kick_angle(double phase, bool right);                  // of the leg

}  // namespace Swim
