// How long the frames of the last two seconds took, in milliseconds, and how good that is.
#pragma once
#include <string>
#include <vector>

class PerfProbe {
public:
	static constexpr size_t SAMPLE_MAX = 120;
	static constexpr double MS_SMOOTH = 14, MS_OK = 20, MS_ROUGH = 33;  // each bound belongs to the better grade

	void   push(double frame_ms);  // ignores stalls above 1000 and what is no time
	void   clear_recent() { _recent.clear(); }  // keeps the worst
	size_t count() const { return _recent.size(); }
	double avg_ms() const;
	double recent_worst_ms() const;
	double worst_ms() const { return _worst; }
	std::string line() const;

	static double      fps_of(double frame_ms) { return frame_ms > 0 ? 1000 / frame_ms : 0; }
	static int         grade_level(double frame_ms);  // 0 best .. 3
	static std::string grade(double frame_ms);

private:
	std::vector<double> _recent;  // oldest first
	double              _worst = 0;
};
