// Keeps the game smooth: while frames are slow, less is drawn; after a long time of fast frames, more again.
#pragma once
#include "core/signal.h"
#include "rules/settings/auto_quality.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/perf_probe.h"

struct Stage;

class GraphicsSteps : public Tracked {
public:
	explicit GraphicsSteps(Stage& stage);

	Signal<> changed;  // stage.gfx has changed

	void tick(double dt);  // real seconds, also in slow motion
	void begin();  // starts again from the level that the player has chosen; what is already built in the world isn't changed

	const AutoQuality& quality() const { return _quality; }
	const PerfProbe&   probe() const { return _probe; }

private:
	Stage&         _stage;
	GraphicsPreset _base;  // the level that the player has chosen
	AutoQuality    _quality;
	PerfProbe      _probe;
	double         _wait = 0;

	void apply();
};
