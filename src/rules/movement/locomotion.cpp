#include "rules/movement/locomotion.h"

#include <algorithm>

namespace Locomotion {

double gravity_scale(double rising, bool jump_held) {
	if (rising < 0) return FALL_MULT;
	return jump_held ? RISE_MULT : CUT_MULT;
}

double clamp_fall(double rising) { return std::max(rising, -FALL_MAX); }

Vec2 accel_toward(Vec2 now, Vec2 wanted, double step) {
	Vec2   way  = wanted - now;
	double far  = glm::length(way);
	double most = (glm::length(wanted) > 0.01 ? ACCEL : BRAKE) * std::max(step, 0.0);
	return far <= most ? wanted : now + way * (most / far);
}

bool can_jump(bool on_floor, double air_time) { return on_floor || air_time <= COYOTE_SEC; }

bool jump_buffered(int64_t pressed_ms, int64_t now_ms) {
	return pressed_ms >= 0 && double(now_ms - pressed_ms) / 1000 <= JUMP_BUF_SEC;
}

GuardStep guard_step(double y, double ground, bool on_floor, double held, double step) {
	if (on_floor) return {y, false, false, held};
	held += std::max(step, 0.0);
	bool sinks = y < ground + GUARD_SINK;
	return {sinks ? ground + GUARD_LIFT : y, sinks, held <= GUARD_MAX_SEC, held};
}

Jump simulate_jump(bool held, double hold_sec, double step) {
	Jump   jump;
	double speed = JUMP_SPEED, y = 0;
	while (jump.air < 2) {
		speed = clamp_fall(speed - GRAVITY * gravity_scale(speed, held && jump.air < hold_sec) * step);
		y += speed * step;
		jump.air += step;
		if (y > jump.peak) jump.peak = y, jump.rise = jump.air;
		if (y <= 0) break;
	}
	return jump;
}

double time_to_speed(double target, double step) {
	double time = 0;
	for (Vec2 speed{0, 0}; speed.x < target - 0.001 && time < 2; time += step) speed = accel_toward(speed, {target, 0}, step);
	return time;
}

}  // namespace Locomotion
