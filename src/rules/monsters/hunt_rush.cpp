#include "rules/monsters/hunt_rush.h"

#include "core/geometry.h"
#include "core/text.h"

#include <algorithm>

struct Step { int kills; double mult; };
static constexpr Step STEPS[] = {{5, 1.1}, {10, 1.2}, {20, 1.3}, {50, 1.5}};

void HuntRush::bump(double now) {
	n = alive(now) ? n + 1 : 1;
	at = now;
	best = std::max(best, n);
}

double HuntRush::mult() const {
	double mult = 1;
	for (const Step& step : STEPS)
		if (n >= step.kills) mult = step.mult;
	return mult;
}

bool HuntRush::is_step() const {
	return std::any_of(std::begin(STEPS), std::end(STEPS), [&](const Step& step) { return step.kills == n; });
}

std::string HuntRush::cheer() const { return fill("연속 %d마리! 경험치·돈 +%d%%", n, round_half_away((mult() - 1) * 100)); }
double HuntRush::left_ratio(double now) const { return alive(now) ? clamp(1 - (now - at) / WINDOW, 0, 1) : 0; }
