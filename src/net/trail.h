// Where to draw another player. News of them arrives a few times a second, sometimes late, sometimes not at all. So they
// are drawn as they were a moment ago, on an even way between two places that they have told.
#pragma once
#include "net/snapshots.h"

#include <deque>

class Trail {
public:
	void take(const Snapshot& news);
	void tick(double seconds);  // real seconds

	bool            begun() const { return !_steps.empty(); }
	const Snapshot& now() const { return _now; }        // place and direction are between two steps; everything else comes from the next step
	bool            jumped() const { return _jumped; }  // in the last tick: no way led here
	double          behind() const { return begun() ? _steps.back().time - _play : 0; }  // s

private:
	struct Step {
		double   time;  // s on the sender's clock
		Snapshot news;
	};

	std::deque<Step> _steps;         // the first is the step that was shown last
	Snapshot         _now{.moment = -1};
	double           _clock = 0;     // s here
	double           _play  = 0;     // the moment, on the sender's clock, that is being drawn
	double           _late  = 0;     // s that the sender's clock is ahead of ours, going by the messages that took longest
	double           _gap   = 0.25;  // s between two steps while something happens
	Vec3             _way{0};        // m/s of the last steps; they walk on like this when the next one is missing
	bool             _jumped = false;

	static bool warps(const Step& a, const Step& b);
};
