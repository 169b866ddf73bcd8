// Keeps the camera behind the player out of walls and ground.
#pragma once

namespace CamRig {

inline constexpr double MARGIN        = 0.3;   // m between the camera and the wall that stops it
inline constexpr double MIN_DIST      = 0.55;  // m; nearest to the head
inline constexpr double RECOVER_SPEED = 4;     // per s; how fast it glides back out
inline constexpr double HEAD_CLEAR    = 0.85;  // m: when the camera is nearer than this to the player, the body is hidden, or it would fill the view
inline constexpr double GROUND_CLEAR  = 0.5;   // m

double pulled_distance(double hit, double wanted, double margin = MARGIN);  // hit: m to the first obstacle, negative for none
double recover(double now, double target, double step, double speed = RECOVER_SPEED);  // inward at once, outward eased
double lift_to_ground(double camera_y, double ground_y, double clear = GROUND_CLEAR);
bool   body_visible(double distance);
double body_fade(double distance, double wanted);  // 1: not to be seen

}  // namespace CamRig
