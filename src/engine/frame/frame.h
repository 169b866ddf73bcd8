// Runs one frame after the other, with the fixed steps inside, and keeps all calls that wait for a later moment. Each
// waiting call has an owner; when the owner is destroyed, its calls are dropped.
#pragma once
#include "core/handle.h"
#include "core/wall_clock.h"
#include "engine/frame/tween.h"

#include <functional>
#include <memory>
#include <vector>

class Frame {
public:
	static constexpr double STEPS_A_SECOND = 60;    // real seconds, whatever the time scale
	static constexpr int    STEPS_AT_MOST  = 8;     // in one frame; of a longer standstill the rest is dropped
	static constexpr double LONGEST        = 1;     // s: a longer frame counts as this
	static constexpr double SLOWEST        = 0.02;  // of the time scale

	// What a frame does, in this order.
	struct Beats {
		std::function<void()>       input;
		std::function<void(double)> step;      // 0 to n times; scaled length
		std::function<void(double)> update;    // scaled seconds; timers, tweens and put-off calls follow
		std::function<void()>       clean_up;  // deletions
		std::function<void()>       layout;
		std::function<void()>       draw;      // "frame drawn" notices follow
	};

	explicit Frame(const WallClock& clock) : clock(clock) {}

	void run(double real_seconds, const Beats& beats);

	const WallClock& clock;

	// From the moment it is set, this factor slows frame time, step length, timers, tweens and particles, but never sound.
	double time_scale() const { return _scale; }
	void   time_scale(double scale);

	double  real_seconds() const { return _real; }        // of this frame
	double  seconds() const { return _real * _scale; }    // with the time scale of this very moment
	double  step_length() const { return _scale / STEPS_A_SECOND; }
	double  step_share() const { return _left_over * STEPS_A_SECOND; }  // 0..1 of the way to the next step, for drawing only
	int64_t frames() const { return _frames; }
	double  worked() const { return clock.seconds() - _began; }  // s since this frame began, by the clock

	// Time counts from the next frame on: what began during a long frame isn't half over at once.
	using Call = std::function<void()>;
	void after(const Tracked& owner, double scaled_seconds, Call call);
	void after_real(const Tracked& owner, double real_seconds, Call call);
	void every(const Tracked& owner, double scaled_seconds, Call call);  // at most once a frame
	void next_frame(const Tracked& owner, Call call);                    // during the next frame's update
	void after_drawn(const Tracked& owner, int frames, Call call);       // when so many more frames have been drawn

	// An owner can have one tween in each slot: a new tween replaces the one that still runs in the same slot.
	Tween& tween(const Tracked& owner, std::string_view slot = "");
	void   stop_tween(const Tracked& owner, std::string_view slot = "");

private:
	enum Waits : uint8_t { Scaled, Real, Drawn };
	struct Wait {
		std::weak_ptr<void> owner;
		Waits               kind;
		double              left, again = 0;
		Call                call;
		int64_t             born;  // in which frame
	};

	double  _scale = 1, _real = 0, _left_over = 0, _began = 0;
	int64_t _frames = 0;
	std::vector<std::shared_ptr<Wait>>  _waits;
	std::vector<std::shared_ptr<Tween>> _tweens;

	void wait(const Tracked& owner, Waits kind, double left, Call call, double again = 0);
	void count_down(Waits kind, double passed);
};
