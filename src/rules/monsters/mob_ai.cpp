#include "rules/monsters/mob_ai.h"

#include <algorithm>

namespace MobAi {
namespace {

constexpr double RANGE_MIN = 4, RANGE_MAX = 11;
constexpr double KITE_RATIO = 0.45, KITE_MIN = 2.6;
constexpr double CHARGE_FROM = 5, CHARGE_TO = 12;
constexpr double SUMMON_SPREAD = 3.2;

bool shoots(const Monster& monster) { return fight(monster) == Fight::Ranged || fight(monster) == Fight::Summoner; }

}  // namespace

Fight fight(const Monster& monster) {
	return monster.ai == "ranged" ? Fight::Ranged : monster.ai == "charger" ? Fight::Charger : monster.ai == "summoner" ? Fight::Summoner : Fight::Melee;
}

double attack_range(const Monster& monster) { return shoots(monster) ? clamp(monster.range, RANGE_MIN, RANGE_MAX) : MELEE_RANGE; }
double min_range(const Monster& monster) { return shoots(monster) ? std::max(KITE_MIN, attack_range(monster) * KITE_RATIO) : 0; }

int move_intent(const Monster& monster, double distance) {
	return distance > attack_range(monster) ? 1 : distance < min_range(monster) ? -1 : 0;
}

double tell_time(const Monster& monster, double melee) {
	switch (fight(monster)) {
		case Fight::Ranged:   return 0.7;
		case Fight::Charger:  return 0.9;
		case Fight::Summoner: return 1.0;
		case Fight::Melee:    break;
	}
	return melee;
}

double bolt_speed(const Monster& monster) { return clamp(monster.bolt_speed, 6, 30); }

Vec3 bolt_step(const Vec3& at, const Vec3& goal, double speed, double seconds) {
	const double far = glm::distance(at, goal), step = speed * seconds;
	return far <= step || far < 0.0001 ? goal : at + (goal - at) * (step / far);
}

bool bolt_hits(const Vec3& at, const Vec3& goal, double radius) { return glm::distance(at, goal) <= radius; }

double charge_speed(const Monster& monster) { return clamp(monster.charge_speed, 11, 22); }

bool charge_ready(const Monster& monster, double distance, double wait_left) {
	return fight(monster) == Fight::Charger && wait_left <= 0 && distance >= CHARGE_FROM && distance <= CHARGE_TO;
}

Vec3 charge_dir(const Vec3& from, const Vec3& to) {
	const double far = flat_distance(from, to);
	return far < 0.001 ? Vec3{0, 0, 1} : Vec3{to.x - from.x, 0, to.z - from.z} / far;
}

bool charge_hits(const Vec3& at, const Vec3& target, double radius) { return flat_distance(at, target) <= radius; }

std::string summon_id(const Monster& monster) { return fight(monster) == Fight::Summoner ? monster.summons : ""; }
int summon_max(const Monster& monster) { return std::clamp(monster.summon_max, 1, 4); }

bool summon_ready(const Monster& monster, int alive, double wait_left) {
	return !summon_id(monster).empty() && wait_left <= 0 && alive < summon_max(monster);
}

Vec3 summon_spot(const Vec3& center, int index, int total) {
	const int n = std::max(total, 1);
	const double angle = double(positive_mod(int64_t{index}, int64_t{n})) / n * TAU;
	return center + Vec3{std::cos(angle), 0, std::sin(angle)} * SUMMON_SPREAD;
}

}  // namespace MobAi
