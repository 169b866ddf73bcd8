#include "rules/monsters/mob_wander.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace MobWander {
namespace {

constexpr double FREE_RADIUS = 5, WAIT_MIN = 1.6, WAIT_MAX = 4.2;
constexpr double POP = 1.3, POP_SHARE = 0.35;  // × the size of the "!" when it is largest; the share of its time at which that is
constexpr double LOSES = 1.4;                  // × chase range

double unit(const char* what, const std::string& key, int step) {
	return double(StableHash::fnv31(fill("%s:%s#%d", what, key, step)) % 100000) / 99999;
}

}  // namespace

Vec2 waypoint(const std::string& key, int step, const Vec2& center, double radius, const Vec2& home) {
	double angle = unit("wd", key, step) * TAU, far = unit("wr", key, step);
	Vec2   way{std::cos(angle), std::sin(angle)};
	return radius <= 0 ? home + way * (FREE_RADIUS * (0.3 + 0.7 * far)) : center + way * (radius * (0.2 + 0.65 * far));
}

double wait(const std::string& key, int step) { return blend(WAIT_MIN, WAIT_MAX, unit("ww", key, step)); }

double notice_scale(double since) {
	if (since <= 0 || since >= NOTICE) return 1;
	double k = since / NOTICE;
	return k < POP_SHARE ? 0.5 + 0.8 * (1 - std::pow(1 - k / POP_SHARE, 3)) : POP - 0.3 * (k - POP_SHARE) / (1 - POP_SHARE);
}

bool loses(double distance, double chase_range) { return distance > std::max(chase_range, 0.1) * LOSES; }

Vec2 separation(const Vec2& at, const std::vector<Vec2>& others, double radius) {
	radius = std::max(radius, 0.01);
	Vec2 push{0};
	for (auto& other : others) {
		Vec2   away = at - other;
		double far  = glm::length(away);
		if (far >= radius) continue;
		if (far < 0.001) {  // both stand on the same spot: each must choose a direction, and not all of the pack the same
			double tie = std::abs(at.x + at.y + 2 * other.x - 3 * other.y);
			away       = std::fmod(tie, 2) < 1 ? Vec2{1, 0} : Vec2{0, 1};
			push += away * (1 - 0.001 / radius);
		} else {
			push += away / far * (1 - far / radius);
		}
	}
	double length = glm::length(push);
	return length > 1 ? push / length : push;
}

}  // namespace MobWander
