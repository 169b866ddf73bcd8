#include "world/sky/graphics_steps.h"

#include "engine/scene/environment.h"
#include "rules/game.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "world/stage.h"

namespace {
constexpr double EVERY       = 0.5;  // s
constexpr size_t MIN_SAMPLES = 8;
}  // namespace

GraphicsSteps::GraphicsSteps(Stage& stage) : _stage(stage), _base(stage.gfx) {
	_stage.game.platform.gfx_changed.connect(*this, [this](bool) { begin(); });
}

void GraphicsSteps::begin() {
	_base    = _stage.game.platform.gfx_preset();
	_quality = {};
	apply();
}

void GraphicsSteps::tick(double dt) {
	if (!_stage.game.platform.auto_gfx) return;
	_probe.push(dt * 1000);
	_wait -= dt;
	if (_wait > 0) return;
	_wait = EVERY;
	if (_probe.count() < MIN_SAMPLES) return;

	double average = _probe.avg_ms();
	_probe.clear_recent();
	if (_quality.tick(average, EVERY)) apply();
}

void GraphicsSteps::apply() {
	_stage.gfx                = AutoQuality::apply(_base, _quality.step());
	_stage.quality.decoration = AutoQuality::decor_mult(_quality.step());
	_stage.awake_max          = AutoQuality::awake_max(_quality.step());
	changed();
}
