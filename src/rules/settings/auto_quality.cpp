#include "rules/settings/auto_quality.h"
#include <algorithm>
#include "core/text.h"

namespace {

struct Step {
	const char* name;
	double render, shadow, particles, decor;  // factors
	int    awake;
};
constexpr Step STEPS[] = {
	{"그대로",        1.00, 1.00, 1.00, 1.00, 28},
	{"조금 가볍게",   0.85, 0.70, 0.70, 0.75, 24},
	{"많이 가볍게",   0.72, 0.50, 0.50, 0.55, 18},
	{"최대한 가볍게", 0.60, 0.35, 0.35, 0.45, 14},
};

const Step& row(int step) { return STEPS[std::clamp(step, 0, AutoQuality::STEP_MAX)]; }

}  // namespace

bool AutoQuality::tick(double avg_ms, double seconds) {
	if (avg_ms <= 0 || seconds <= 0) return false;
	_slow = avg_ms > DOWN_MS ? _slow + seconds : 0;
	_fast = avg_ms < UP_MS ? _fast + seconds : 0;

	const int change = _slow >= DOWN_HOLD && _step < STEP_MAX ? 1 : _fast >= UP_HOLD && _step > 0 ? -1 : 0;
	if (change == 0) return false;
	_step += change;
	_slow = _fast = 0;
	return true;
}

GraphicsPreset AutoQuality::apply(const GraphicsPreset& base, int step) {
	if (step <= 0) return base;
	const Step& by = row(step);
	GraphicsPreset p = base;
	p.render_scale = std::max(RENDER_FLOOR, base.render_scale * by.render);
	p.shadow_distance = std::max(24.0, base.shadow_distance * by.shadow);
	p.particles = base.particles * by.particles;
	p.burst_fx = base.burst_fx * by.particles;
	if (step >= 2) {
		p.msaa = p.soft_shadow_quality = 0;
		p.shadow_splits = 1;
		p.mesh_lod = std::max(base.mesh_lod, 4.0);
	}
	if (step >= 3) {
		p.shadow_size = std::min(base.shadow_size, 1024);
		p.screen_aa = 0;
	}
	return p;
}

int AutoQuality::awake_max(int step) { return row(step).awake; }
double AutoQuality::decor_mult(int step) { return row(step).decor; }
std::string AutoQuality::step_name(int step) { return row(step).name; }

std::string AutoQuality::line() const {
	return _step == 0 ? "자동 그래픽: 그대로" : fill("자동 그래픽: %d단계 %s", _step, step_name(_step));
}
