// Large letters for a great moment: a new level and what has grown with it, a boss that enters. Rings swell round them. They
// run in real time, also while the world holds its breath, and let every click and touch through.
#pragma once
#include "core/handle.h"
#include "rules/feel/fanfare.h"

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

	// One that shows already only gets new texts.
	void play(const std::string& title, const std::vector<std::string>& lines, const Colour& colour = Fanfare::COLOR);
	void stop();
	bool is_playing() const;

private:
	Frame&          _frame;
	const Platform& _platform;
	Layer&          _layer;
	Canvas&         _canvas;

	std::string              _title;
	std::vector<std::string> _lines;
	Colour                   _colour;
	int64_t                  _began = 0;  // µs on the clock

	double seconds() const;
	void   end_in_time();
	double free_top(const Rect& usual) const;  // px, of the letters
	void   paint(Painter& painter) const;
};
