#include "rules/combat/plunge.h"

#include "core/geometry.h"

#include <algorithm>

namespace Plunge {

double clamp_fall(double fall) { return clamp(fall, 0, MAX_FALL); }
bool   qualifies(double fall) { return fall >= MIN_FALL; }

double multiplier(double fall) {
	if (!qualifies(fall)) return 1;
	return clamp(1.3 + (std::sqrt(clamp_fall(fall)) - std::sqrt(MIN_FALL)) * 0.45, 1.3, 2.5);
}

double  radius(double fall) { return clamp(2.2 + 0.15 * clamp_fall(fall), 2.2, 4); }
int64_t damage(int64_t base, double fall) { return std::max<int64_t>(1, rounded(double(base) * multiplier(fall))); }

double impact_level(double fall) {
	if (!qualifies(fall)) return 0;
	return (clamp_fall(fall) - MIN_FALL) / (MAX_FALL - MIN_FALL) * 0.6 + 0.4;
}

std::string_view shout(double fall) { return multiplier(fall) >= 2 ? "하늘에서 내리꽂기!!" : "쿵! 내리꽂기!"; }

}  // namespace Plunge
