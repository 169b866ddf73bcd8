// How smoothly the game runs, in a corner of the screen: frame times, draw calls, monsters, quality.
#pragma once
#include "engine/ui/ui.h"
#include "rules/settings/perf_probe.h"

class PerfOverlay : public Tracked {
public:
	static constexpr int RANK = 400;  // hears Escape before the HUD

	explicit PerfOverlay(Ui& ui);

	// Numbers that others must tell it; a negative one hides its line.
	struct Numbers {
		int         draw_calls = -1, triangles = 0, nodes = 0, monsters = -1, awake = 0;
		std::string level;   // of the graphics
		std::string steps;   // of the automatic quality, "" for none
	};
	void tick(double frame_seconds, const std::function<Numbers()>& numbers);  // each frame, shown or not

	bool toggle();  // true: shown now
	void close();
	bool shown() const { return _layer.visible; }

	static std::string short_count(int number);

private:
	Layer&    _layer;
	Label*    _text;
	PerfProbe _probe;
	double    _wait = 0;  // s until the text is written anew
};
