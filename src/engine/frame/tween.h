// A change that takes some time: several changes run at once, then the next step begins, or a function is called.
//	frame.tween(*this, "fade").run(0.3, [this](double k) { opacity = 1 - k; }).then().call([this] { close(); });
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

enum class Ease : unsigned char {
	Linear,
	Out,      // cubic: fast first, then gently
	BackOut,  // overshoots by about a tenth, then settles
};

double eased(Ease ease, double share);

class Tween {
public:
	// `change` is called each frame with a number from 0 to 1 along the curve; the last time it is exactly 1. Several
	// `run`s of the same step run side by side.
	Tween& run(double seconds, std::function<void(double)> change, Ease ease = Ease::Out, double delay = 0);
	Tween& then();                             // what follows starts when everything before has ended
	Tween& call(std::function<void()> call);

private:
	friend class Frame;
	struct Part {
		double seconds, delay;
		Ease   ease;
		std::function<void(double)> change;
		std::function<void()>       call;
		bool   done = false;
	};
	using Step = std::vector<Part>;

	std::weak_ptr<void> _owner;
	std::string         _slot;
	int64_t             _born   = 0;  // in which frame
	std::vector<Step>   _steps{1};
	size_t              _at     = 0;
	double              _passed = 0;
	bool                _stopped = false;

	bool pass(double seconds);  // false when the tween has ended
};
