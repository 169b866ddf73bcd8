// Where to draw another player. Their news comes a few times a second, late, early or not at all; what one sees of them is
// a moment old, so that they walk evenly from one told place to the next.
#pragma once
#include "net/snapshots.h"

#include <deque>

class Trail {
public:
	void take(const Snapshot& news);
	void tick(double seconds);  // real ones

	bool            begun() const { return !_steps.empty(); }
	const Snapshot& now() const { return _now; }        // place and facing are between two steps; all else is the next step's
	bool            jumped() const { return _jumped; }  // in the last tick: no way led here
	double          behind() const { return begun() ? _steps.back().time - _play : 0; }  // s

private:
	struct Step {
		double   time;  // s on the sender's clock
		Snapshot news;
	};

	std::deque<Step> _steps;         // the first is the last one that has been shown
	Snapshot         _now{.moment = -1};
	double           _clock = 0;     // s here
	double           _play  = 0;     // the moment that is shown, on the sender's clock
	double           _late  = 0;     // the sender's clock less ours, as the slower news tell it
	double           _gap   = 0.25;  // s between two steps while something happens
	Vec3             _way{0};        // m/s of the last steps, for when the next one is missing
	bool             _jumped = false;

	static bool warps(const Step& a, const Step& b);
};
