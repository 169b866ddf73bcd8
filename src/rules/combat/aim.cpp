#include "rules/combat/aim.h"

namespace Aim {

bool can_hit(const Vec3& from, const Vec3& to, const Vec3& forward, double range, double arc) {
	double far = flat_distance(from, to);
	if (std::abs(to.y - from.y) > HEIGHT || far > range) return false;
	if (far < 0.05) return true;  // on top of each other
	double length = std::hypot(forward.x, forward.z);
	if (length < 0.001) return false;
	return (forward.x * (to.x - from.x) + forward.z * (to.z - from.z)) / (length * far) >= arc;
}

}  // namespace Aim
