#include "world/combat/time_scale.h"

#include "rules/feel/juice.h"

#include <algorithm>

static constexpr double FROZEN = 0.02;   // of normal speed
static constexpr double NEARLY = 0.003;  // s: when a frame begins so shortly before the end of a hitstop, the hitstop already counts as over

TimeScale::~TimeScale() {
	_frame.time_scale(1);
	_air.brightness = 1;
}

void TimeScale::apply() {
	double scale = 1;
	if (now() < _stop_until - NEARLY) scale = FROZEN;
	if (now() < _slow_until - NEARLY) scale = std::min(scale, _slow);
	else _slow = 1;
	_frame.time_scale(scale);
}

void TimeScale::hitstop(std::string_view kind) {
	double length = Juice::hitstop_time(kind, _platform.juice_level, online), until = now() + length;
	if (length <= 0 || until <= _stop_until) return;
	if (now() >= _stop_until && !Juice::hitstop_allowed(now(), _stop_ended, length)) return;
	_stop_until = _stop_ended = until;
	apply();
}

void TimeScale::slowmo(std::string_view kind) {
	double scale = Juice::slowmo_scale(kind, _platform.juice_level), length = Juice::slowmo_sec(kind, _platform.juice_level, online);
	double until = std::max(now(), _stop_until) + length;
	if (length <= 0 || scale >= 0.999 || until <= _slow_until) return;
	_slow       = now() < _slow_until - NEARLY ? std::min(_slow, scale) : scale;
	_slow_until = until;
	apply();
}

void TimeScale::flash(std::string_view kind) {
	if (Juice::flash_peak(kind, _platform.juice_level) <= 1.0001) return;
	_flash    = kind;
	_flash_at = now();
}

void TimeScale::tick() {
	apply();
	tick_flash();
}

void TimeScale::tick_flash() {
	if (_flash.empty()) return;
	double up = Juice::flash_up(_flash), down = Juice::flash_down(_flash), t = now() - _flash_at;
	if (t >= up + down) {
		_air.brightness = 1;
		_flash.clear();
		return;
	}
	double share    = t < up ? t / std::max(up, 0.001) : 1 - (t - up) / std::max(down, 0.001);
	_air.brightness = blend(1, Juice::flash_peak(_flash, _platform.juice_level), clamp(share, 0, 1));
}
