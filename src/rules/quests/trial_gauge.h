// A marker runs back and forth along a bar, and the player must stop it in the zone in the middle. Two of the trials for
// jobs, picking pockets and shooting arrows, work like this.
#pragma once
#include "core/text.h"
#include "rules/character/character.h"

// The outcome of a try, ready to show.
struct Tried {
	bool        well = false;    // true: played with the sound "coin", otherwise with "hit"
	std::string toast;
	bool        passed = false;  // the trial is over, for good
};

namespace TrialGauge {

struct Kind {
	std::string_view id;
	double           speed;  // runs from end to end a second
	double           half;   // of the zone's width; the bar is 1 wide
	std::string_view name;
};
const Kind& info(std::string_view id);  // "steal", "apple"; any other id gets an ordinary gauge

double pos(const Kind& kind, double elapsed);  // 0 at the left end, 1 at the right
bool   is_hit(const Kind& kind, double pos);
std::string_view verdict_text(const Kind& kind, double pos);

// The archers' trial: the instructor sets an apple on his own head.
inline constexpr int         APPLE_NEED  = 3;  // hits in a row
inline constexpr const char* APPLE_TRIAL = "apple_shot";
Tried shoot_apple(Character& who, int& streak, bool hit);  // the window keeps the streak

}  // namespace TrialGauge
