// The gold cheer for a new level: what has grown, among swelling rings. It runs in real time, also while the world holds
// its breath, and lets every click and touch through.
#pragma once
#include "core/handle.h"

#include <cstdint>
#include <string>
#include <vector>

class Canvas;
class Frame;
class Layer;
class Painter;
class Platform;
class Ui;

class FanfareBanner : public Tracked {
public:
	FanfareBanner(Ui& ui, Frame& frame, const Platform& platform);

	void play(const std::string& title, const std::vector<std::string>& lines);  // one that shows already only gets new texts
	bool is_playing() const;

private:
	Frame&          _frame;
	const Platform& _platform;
	Layer&          _layer;
	Canvas&         _canvas;

	std::string              _title;
	std::vector<std::string> _lines;
	int64_t                  _began = 0;  // µs on the clock

	double seconds() const;
	void   end_in_time();
	void   paint(Painter& painter) const;
};
