#include "rules/movement/dodge.h"

#include "core/geometry.h"

namespace Dodge {

static bool within(double now, double start, double length) { return start >= 0 && now >= start && now - start < length; }

double speed() { return DISTANCE / TOTAL_SEC; }

double speed_mult(double progress) {
	double t = clamp(progress, 0, 1);
	return 1.35 * (1 - t * t);
}

bool   is_invincible(double now, double start) { return within(now, start, IFRAME_SEC); }
bool   is_rolling(double now, double start) { return within(now, start, TOTAL_SEC); }
double progress(double now, double start) { return start < 0 ? 1 : clamp((now - start) / TOTAL_SEC, 0, 1); }
double ready_at(double start) { return start < 0 ? -1 : start + TOTAL_SEC + COOLDOWN_SEC; }
bool   can_start(double now, double last_start) { return last_start < 0 || now >= ready_at(last_start); }
bool   buffer_alive(double now, double wanted_at) { return wanted_at >= 0 && now - wanted_at <= BUFFER_SEC; }
bool   is_tap(double held) { return held >= 0 && held <= TAP_SEC; }

}  // namespace Dodge
