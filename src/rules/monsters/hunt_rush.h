// The hunting streak: kills close upon each other pay more and more. Times are seconds that only ever grow.
#pragma once
#include <string>

struct HuntRush {
	static constexpr double WINDOW = 10;  // s from one kill to the next

	int    n    = 0;     // kills in the streak
	double at   = -999;  // of the last one
	int    best = 0;

	void   bump(double now);
	bool   alive(double now) const { return n > 0 && at <= now && now - at <= WINDOW; }
	void   end() { *this = {0, -999, best}; }
	double mult() const;        // × experience and gold
	bool   is_step() const;     // has just reached a higher factor
	std::string cheer() const;
	double left_ratio(double now) const;  // 1..0 of the window
};
