#include "rules/settings/perf_probe.h"
#include <algorithm>
#include <numeric>
#include "core/geometry.h"
#include "core/text.h"

void PerfProbe::push(double frame_ms) {
	if (!(frame_ms > 0 && frame_ms <= 1000)) return;
	if (_recent.size() == SAMPLE_MAX) _recent.erase(_recent.begin());
	_recent.push_back(frame_ms);
	_worst = std::max(_worst, frame_ms);
}

double PerfProbe::avg_ms() const {
	if (_recent.empty()) return 0;
	return std::accumulate(_recent.begin(), _recent.end(), 0.0) / static_cast<double>(_recent.size());
}

double PerfProbe::recent_worst_ms() const {
	return _recent.empty() ? 0 : *std::max_element(_recent.begin(), _recent.end());
}

int PerfProbe::grade_level(double frame_ms) {
	return frame_ms <= MS_SMOOTH ? 0 : frame_ms <= MS_OK ? 1 : frame_ms <= MS_ROUGH ? 2 : 3;
}

std::string PerfProbe::grade(double frame_ms) {
	constexpr const char* GRADES[] = {"매끄러움", "괜찮음", "버벅임", "심각"};
	return GRADES[grade_level(frame_ms)];
}

std::string PerfProbe::line() const {
	const double average = avg_ms();
	return fill("%d fps · %.1fms (제일 느림 %.0fms) · %s", round_half_away(fps_of(average)), average, recent_worst_ms(), grade(average));
}
