// Keeps the picture smooth: while frames are slow it draws less, after a long fast spell more again.
#pragma once
#include "core/signal.h"
#include "rules/settings/auto_quality.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/perf_probe.h"

struct Stage;

class GraphicsSteps : public Tracked {
public:
	explicit GraphicsSteps(Stage& stage);

	Signal<> changed;  // stage.gfx is another one now

	void tick(double dt);  // real seconds, also in slow motion
	void begin();  // anew, from what the player has chosen; what already stands in the world stays as it was built

	const AutoQuality& quality() const { return _quality; }
	const PerfProbe&   probe() const { return _probe; }

private:
	Stage&         _stage;
	GraphicsPreset _base;  // as the player chose it
	AutoQuality    _quality;
	PerfProbe      _probe;
	double         _wait = 0;

	void apply();
};
