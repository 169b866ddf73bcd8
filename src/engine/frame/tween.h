// A change that takes its time: several things at once, then a next step, then a call.
//   frame.tween(*this, "fade").run(0.3, [this](double k) { opacity = 1 - k; }).then().call([this] { close(); });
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
	// `change` gets 0..1 along the curve, at the end exactly 1. Runs beside the others of this step.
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

	bool pass(double seconds);  // false when it has ended
};
