#include "rules/movement/cam_rig.h"

#include "core/geometry.h"

#include <algorithm>

namespace CamRig {

double pulled_distance(double hit, double wanted, double margin) {
	wanted = std::max(wanted, 0.0);
	if (hit < 0) return wanted;
	return clamp(hit - std::max(margin, 0.0), std::min(MIN_DIST, wanted), wanted);
}

double recover(double now, double target, double step, double speed) {
	if (target <= now) return target;
	return blend(now, target, clamp(std::max(speed, 0.0) * std::max(step, 0.0), 0, 1));
}

double lift_to_ground(double camera_y, double ground_y, double clear) {
	return std::max(camera_y, ground_y + std::max(clear, 0.0));
}

bool body_visible(double distance) { return distance > HEAD_CLEAR; }

double body_fade(double distance, double wanted) {
	return 1 - smoothstep(0.12, 0.4, clamp(distance / std::max(wanted, 0.001), 0, 1));
}

}  // namespace CamRig
