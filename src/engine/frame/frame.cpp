#include "engine/frame/frame.h"

#include "core/geometry.h"

#include <algorithm>

void Frame::run(double real_seconds, const Beats& beats) {
	auto beat = [](auto& call, auto... args) { if (call) call(args...); };
	_real = clamp(real_seconds, 0, LONGEST);
	_frames++;
	_began = clock.seconds();
	beat(beats.input);

	_left_over += _real;
	int due    = static_cast<int>(_left_over * STEPS_A_SECOND + 1e-9);
	_left_over = std::max(_left_over - due / STEPS_A_SECOND, 0.0);
	for (int i = 0; i < std::min(due, STEPS_AT_MOST); i++) beat(beats.step, step_length());

	beat(beats.update, seconds());
	count_down(Scaled, seconds());
	count_down(Real, _real);
	auto tweens = _tweens;  // a copy, because a tween's change may start or stop other tweens
	for (auto& tween : tweens)
		if (tween->_owner.expired() || !tween->pass(tween->_born == _frames ? 0 : seconds())) tween->_stopped = true;
	std::erase_if(_tweens, [](auto& tween) { return tween->_stopped; });
	beat(beats.clean_up);

	beat(beats.layout);
	beat(beats.draw);
	count_down(Drawn, 1);
}

void Frame::time_scale(double scale) { _scale = clamp(scale, SLOWEST, 1); }

void Frame::wait(const Tracked& owner, Waits kind, double left, Call call, double again) {
	_waits.push_back(std::make_shared<Wait>(Wait{owner.life(), kind, left, again, std::move(call), _frames}));
}

void Frame::after(const Tracked& owner, double seconds, Call call) { wait(owner, Scaled, seconds, std::move(call)); }
void Frame::after_real(const Tracked& owner, double seconds, Call call) { wait(owner, Real, seconds, std::move(call)); }
void Frame::every(const Tracked& owner, double seconds, Call call) { wait(owner, Scaled, seconds, std::move(call), seconds); }
void Frame::next_frame(const Tracked& owner, Call call) { wait(owner, Real, 0, std::move(call)); }
void Frame::after_drawn(const Tracked& owner, int frames, Call call) { wait(owner, Drawn, frames, std::move(call)); }

void Frame::count_down(Waits kind, double passed) {
	// Works on a copy, because the calls may add others, which wait until the next time.
	auto waits = _waits;
	for (auto& wait : waits) {
		if (wait->kind != kind || !wait->call || wait->owner.expired()) continue;
		if ((kind == Scaled || kind == Real) && wait->born == _frames) continue;
		wait->left -= passed;
		if (wait->left > 1e-9) continue;
		Call call = wait->call;
		if (wait->again > 0) wait->left = wait->again;
		else wait->call = nullptr;
		call();
	}
	std::erase_if(_waits, [](auto& wait) { return !wait->call || wait->owner.expired(); });
}

Tween& Frame::tween(const Tracked& owner, std::string_view slot) {
	if (!slot.empty()) stop_tween(owner, slot);
	auto tween    = std::make_shared<Tween>();
	tween->_owner = owner.life();
	tween->_slot  = slot;
	tween->_born  = _frames;
	_tweens.push_back(tween);
	return *tween;
}

void Frame::stop_tween(const Tracked& owner, std::string_view slot) {
	auto life = owner.life().lock();
	for (auto& tween : _tweens)
		if (tween->_owner.lock() == life && tween->_slot == slot) tween->_stopped = true;
}
