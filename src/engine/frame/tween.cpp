#include "engine/frame/tween.h"

#include <algorithm>

double eased(Ease ease, double k) {
	double left = 1 - k;
	switch (ease) {
		case Ease::Linear: return k;
		case Ease::Out: return 1 - left * left * left;
		case Ease::BackOut: return 1 - left * left * (2.70158 * left - 1.70158);
	}
	return k;
}

Tween& Tween::run(double seconds, std::function<void(double)> change, Ease ease, double delay) {
	_steps.back().push_back({seconds, delay, ease, std::move(change), nullptr});
	return *this;
}

Tween& Tween::then() {
	if (!_steps.back().empty()) _steps.emplace_back();
	return *this;
}

Tween& Tween::call(std::function<void()> call) {
	then();
	_steps.back().push_back({0, 0, Ease::Linear, nullptr, std::move(call)});
	return then();
}

bool Tween::pass(double seconds) {
	_passed += seconds;
	while (!_stopped && _at < _steps.size()) {
		// Indices, not references: a call may add steps to this very tween.
		double longest = 0;
		for (size_t i = 0; i < _steps[_at].size() && !_stopped; i++) {
			Part part = _steps[_at][i];
			longest   = std::max(longest, part.delay + part.seconds);
			if (part.done || _passed < part.delay) continue;
			// Compares times, as the end of the step below does. Dividing them may give a hair less than 1, and the last
			// call would not get exactly 1.
			double share = _passed >= part.delay + part.seconds ? 1 : std::min((_passed - part.delay) / part.seconds, 1.0);
			_steps[_at][i].done = share >= 1;
			if (part.change) part.change(eased(part.ease, share));
			if (part.call) part.call();
		}
		if (_passed < longest) return !_stopped;
		_passed -= longest;
		_at++;
	}
	return false;
}
