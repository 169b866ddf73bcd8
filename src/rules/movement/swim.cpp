#include "rules/movement/swim.h"

#include "core/geometry.h"

namespace Swim {

static constexpr double PRONE = radians(62), DIVE = radians(84), ATTACK = radians(18);

bool deep_enough(double column) { return column >= SWIM_DEPTH; }

double lift(double target, double feet, double stroke) {
	if (std::abs(stroke) > 0.01) return clamp(stroke, -1, 1) * STROKE_SPEED;
	return clamp((target - feet) * BUOYANCY, -LIFT_MAX, LIFT_MAX);
}

double prone_angle(bool swimming, double stroke, bool attacking) {
	if (!swimming) return 0;
	if (attacking) return -ATTACK;
	if (stroke < -0.3) return -DIVE;
	return stroke > 0.3 ? -PRONE * 0.62 : -PRONE;
}

double stroke_angle(double phase, bool right) {
	return clamp(-0.85 + 0.65 * std::sin(right ? phase : phase + 0.22), -1.55, -0.15);
}

double sweep_angle(double phase, bool right) {
	double open = 0.1 + 0.26 * (1 - std::cos(right ? phase : phase + 0.22));
	return right ? open : -open;
}

double kick_angle(double phase, bool right) {
	return 0.1 + 0.34 * std::sin(phase + PI / 2 + (right ? 0 : 0.14));
}

}  // namespace Swim
