// The hunting streak: each kill soon after another one pays a little more. Times are seconds of a clock that never goes
// back.
#pragma once
#include <string>

struct HuntRush {
	static constexpr double WINDOW = 10;  // s within which the next kill must follow

	int    n    = 0;     // kills in the streak
	double at   = -999;  // when the last kill was
	int    best = 0;

	void   bump(double now);
	bool   alive(double now) const { return n > 0 && at <= now && now - at <= WINDOW; }
	void   end() { *this = {0, -999, best}; }
	double mult() const;        // × experience and gold
	bool   is_step() const;     // has just reached a higher factor
	std::string cheer() const;
	double left_ratio(double now) const;  // how much of WINDOW is left: from 1 down to 0
};
