#include "net/trail.h"

#include <algorithm>

namespace {

constexpr double FORGIVES = 0.02;         // each message that comes in time makes the remembered delay of late ones so much smaller
constexpr double SHORTEST_GAP = 0.05, LONGEST_GAP = 0.25;  // s between two steps
constexpr double HURRY    = 0.1;          // a friend may be shown so much faster or slower than they move, to catch up with the news
constexpr double COAST    = 0.2;          // s that a friend is shown walking on when the next message is missing
constexpr double PAUSE    = 10;           // after so many s without news a friend isn't moved to the new place, but simply appears there
constexpr size_t MOST     = 60;           // steps that wait
constexpr double LEAP     = 3, FASTEST = 30;  // m and m/s: what goes beyond both is a warp

}  // namespace

bool Trail::warps(const Step& a, const Step& b) { return glm::distance(a.news.at, b.news.at) > LEAP + FASTEST * (b.time - a.time); }

void Trail::take(const Snapshot& news) {
	double since = 0;
	if (begun()) since = double(positive_mod(int64_t(news.moment) - _steps.back().news.moment, int64_t(Snapshots::MOMENTS))) / 1000;
	if (since <= 0 || since > PAUSE) {
		_steps.assign(1, {0, news});
		_late = -_clock;
		_play = -_gap;
		return;
	}
	const Step next{_steps.back().time + since, news};
	const double gap = clamp(since, SHORTEST_GAP, LONGEST_GAP), ahead = next.time - _clock;
	_gap  = gap < _gap ? gap : blend(_gap, gap, FORGIVES);
	_late = ahead < _late ? std::max(ahead, _late - LONGEST_GAP) : blend(_late, ahead, FORGIVES);
	_steps.push_back(next);
	if (_steps.size() > MOST) _steps.pop_front();
}

void Trail::tick(double seconds) {
	_clock += seconds;
	_jumped = false;
	if (!begun()) return;

	// The next step must have arrived before the current one has been shown to its end, even if it comes as late as the
	// slowest ones do.
	const double wanted = _clock + _late - _gap, off = wanted - (_play + seconds);
	_play = std::abs(off) > 1 ? wanted : _play + seconds + clamp(off, -HURRY * seconds, HURRY * seconds);

	while (_steps.size() > 1 && _steps[1].time <= _play) {
		_jumped |= warps(_steps[0], _steps[1]);
		_way = _jumped ? Vec3{0} : (_steps[1].news.at - _steps[0].news.at) / (_steps[1].time - _steps[0].time);
		_steps.pop_front();
	}
	const Step& from = _steps.front();
	const Step& to   = _steps.size() > 1 ? _steps[1] : from;
	Snapshot    next = to.news;
	next.at = from.news.at, next.yaw = from.news.yaw;
	if (&to == &from) {
		if (from.news.moving) next.at += _way * clamp(_play - from.time, 0, COAST);
	} else if (!warps(from, to)) {
		const double share = clamp((_play - from.time) / (to.time - from.time), 0, 1);
		next.at  = blend(from.news.at, to.news.at, share);
		next.yaw = blend_angle(from.news.yaw, to.news.yaw, share);
	}

	// Moves the drawn friend smoothly between two steps: this rounds the corners of their way, and hides small jumps
	// after a wrong guess.
	const bool   first  = _now.moment < 0 || glm::distance(_now.at, next.at) > LEAP + FASTEST * _gap;
	const double nearer = first || _jumped ? 1 : 1 - std::exp(-2 / _gap * seconds);
	next.at  = blend(_now.at, next.at, nearer);
	next.yaw = blend_angle(_now.yaw, next.yaw, nearer);
	_jumped |= first;
	_now = next;
}
