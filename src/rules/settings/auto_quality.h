// Keeps the game smooth on weak devices: when frames are slow it draws less, and when they have been fast for long it
// draws more again.
#pragma once
#include <string>
#include "rules/settings/graphics_presets.h"

class AutoQuality {
public:
	static constexpr int    STEP_MAX = 3;               // 0 = as set .. 3 = lightest
	static constexpr double DOWN_MS = 22, UP_MS = 13;   // averages above are slow, below are fast
	static constexpr double DOWN_HOLD = 3, UP_HOLD = 10;  // s that frames must be slow, or fast, before something changes
	static constexpr double RENDER_FLOOR = 0.55;

	int  step() const { return _step; }
	bool tick(double avg_ms, double seconds);  // true when the step changed
	std::string line() const;

	static GraphicsPreset apply(const GraphicsPreset& base, int step);
	static int         awake_max(int step);   // monsters that may think at once
	static double      decor_mult(int step);  // on the distance of decoration
	static std::string step_name(int step);

private:
	int    _step = 0;
	double _slow = 0, _fast = 0;  // s
};
