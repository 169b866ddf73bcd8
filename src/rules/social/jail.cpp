#include "rules/social/jail.h"

#include <algorithm>
#include <cmath>

#include "core/text.h"

namespace {

constexpr double LADDER[]     = {60, 180, 600, 1200};  // s for the first time, the second and so on
constexpr int    NEWBIE_LEVEL = 5;
constexpr double NEWBIE_PLAY  = 900;  // s
constexpr double NEWBIE_CAP   = 60;

}  // namespace

std::string Jail::warn() {
	const int strikes = std::max(0, _state.pk_strikes);
	if (strikes >= WARNINGS) return "";
	_state.pk_strikes = strikes + 1;
	if (strikes + 1 >= WARNINGS) return "마지막 경고! 한 번만 더 때리면 감옥이다.";
	return fill("경고 (%d/%d) — 사람은 때리면 안 된다.", strikes + 1, WARNINGS);
}

double Jail::sentence_for(int earlier, int level, double played) {
	const double full = LADDER[std::clamp(earlier, 0, int(std::size(LADDER)) - 1)];
	return level < NEWBIE_LEVEL || played < NEWBIE_PLAY ? std::min(full, NEWBIE_CAP) : full;
}

void Jail::lock(const std::string& why, double seconds) {
	_state.jail_left = _full = std::max(1.0, seconds);
	_state.jail_why  = why;
	_window = _moved = 0;
	jailed(why);
}

void Jail::send(const std::string& why) {
	if (immune) return;
	lock(why, sentence_for(_state.jail_count, _state.level, _state.clock));
	_state.jail_count = std::clamp(_state.jail_count, 0, 9999) + 1;
}

void Jail::restore() {
	_full = _window = _moved = 0;
	if (immune) _state.jail_left = 0;
	if (!locked()) return;
	const double most = sentence_for(_state.jail_count - 1, _state.level, _state.clock);
	lock(_state.jail_why.empty() ? "반칙" : _state.jail_why, std::min(_state.jail_left, most));
}

void Jail::tick(double seconds, double moved) {
	if (!locked()) return;
	_window += seconds;
	_moved += moved;
	double left = std::max(0.0, _state.jail_left - seconds);

	// Checked before the release: a prisoner who stood still to the very end must start again.
	if (_window >= CHECK) {
		const bool still = _moved < MIN_MOVE;
		_window = _moved = 0;
		if (still) {
			_state.jail_left = _full;
			return time_reset();
		}
	}
	if (left <= 0) return release();
	_state.jail_left = left;
}

void Jail::release() {
	_state.jail_left = 0;
	_state.jail_why.clear();
	released();
}

std::string Jail::time_text(double seconds) {
	const int64_t whole = int64_t(std::ceil(std::clamp(seconds, 0.0, 1e9)));
	return whole < 60 ? fill("%d초", whole) : fill("%d분 %d초", whole / 60, whole % 60);
}
