#include "rules/combat/combat.h"

#include "core/text.h"
#include "rules/content/records.h"

#include <algorithm>

namespace Combat {
namespace {

constexpr double DEF_SCALE = 250;                                      // defence that halves a blow
constexpr double GUARD_BASE = 0.45, GUARD_SOFT = 120, GUARD_MAX = 0.88, GUARD_PLUS = 0.06;
constexpr double MIN_INTERVAL = 0.12, HASTE_PER_PLUS = 0.004, MAX_HASTE = 0.45;
constexpr double BACKSTAB_DOT = -0.3;

// The cosine of the angle between two directions on the ground; `or_else` when one of them is too short to have a
// direction.
double cosine(const Vec3& a, const Vec3& b, double shortest, double or_else) {
	double la = std::hypot(a.x, a.z), lb = std::hypot(b.x, b.z);
	return la < shortest || lb < shortest ? or_else : (a.x * b.x + a.z * b.z) / (la * lb);
}

}  // namespace

int64_t player_attack(int level, double growth, int64_t weapon_atk) {
	double base = 5 + std::max(level, 1) * 3.0 + double(std::max<int64_t>(weapon_atk, 0));
	return std::max<int64_t>(1, rounded(base * std::max(growth, 0.1)));
}

int64_t player_defense(int level, int64_t gear_def) { return std::max(level, 1) - 1 + std::max<int64_t>(gear_def, 0); }

int64_t mitigate(int64_t damage, int64_t defense) {
	double left = double(std::max<int64_t>(damage, 0)) * DEF_SCALE / (DEF_SCALE + double(std::max<int64_t>(defense, 0)));
	return std::max<int64_t>(1, rounded(left));
}

int64_t monster_damage(const Monster& monster, int player_level, int64_t gear_def, int64_t total_def) {
	int64_t raw = monster.atk + floor_div(monster.level, 2);
	return mitigate(raw, total_def >= 0 ? total_def : player_defense(player_level, gear_def));
}

double block_ratio(int64_t shield_def, int plus) {
	double d = double(std::max<int64_t>(shield_def, 0)) * (1 + GUARD_PLUS * std::max(plus, 0));
	return clamp(GUARD_BASE + (GUARD_MAX - GUARD_BASE) * d / (d + GUARD_SOFT), 0, GUARD_MAX);
}

int64_t guarded_damage(int64_t damage, double ratio, bool perfect) {
	return perfect ? 0 : rounded(double(std::max<int64_t>(damage, 0)) * (1 - clamp(ratio, 0, 1)));
}

bool in_guard_arc(const Vec3& facing, const Vec3& to_attacker, double degrees) {
	return cosine(facing, to_attacker, 0.001, 1) >= std::cos(radians(clamp(degrees, 0, 360) / 2)) - 1e-9;
}

bool is_backstab(const Vec3& facing, const Vec3& to_player) { return cosine(facing, to_player, 0.01, 1) < BACKSTAB_DOT; }

double attack_interval(std::string_view shape, int plus) {
	double haste = clamp(std::max(plus, 0) * HASTE_PER_PLUS, 0, MAX_HASTE);
	return std::max(MIN_INTERVAL, weapon(shape).interval * (1 - haste));
}

double shape_power(std::string_view shape) { return weapon(shape).interval / SHAPE_REF; }

double attacks_per_second(std::string_view shape, int plus) { return 1 / attack_interval(shape, plus); }

std::string speed_label(std::string_view shape, int plus) {
	double rate = attacks_per_second(shape, plus);
	return fill("%s (초당 %.1f대)", rate >= 3 ? "번개" : rate >= 2.2 ? "빠름" : rate <= 1.4 ? "느림" : "보통", rate);
}

Weapon::Swing swing_profile(std::string_view shape, double interval) {
	Weapon::Swing swing = weapon(shape).swing;
	if (interval > 0) swing.time = std::min(swing.time, interval * 0.85);
	swing.time = std::max(0.08, swing.time);
	return swing;
}

double swing_move_mult(const Weapon::Swing& swing, bool swinging) { return swinging ? clamp(swing.move_mult, 0.1, 1) : 1; }

double skill_cooldown(int64_t power) { return clamp(1 + double(std::max<int64_t>(power, 1)) / 100, 1, 12); }
double skill_multiplier(int64_t power) { return 1 + double(std::max<int64_t>(power, 1)) / 100 * 1.4; }

int64_t skill_damage(int64_t attack, int64_t power) {
	return std::max<int64_t>(1, rounded(double(std::max<int64_t>(attack, 1)) * skill_multiplier(power)));
}

double skill_dps_ratio(int64_t power, double weapon_interval) {
	double swings = skill_cooldown(power) / std::max(weapon_interval, MIN_INTERVAL);
	return swings <= 1 ? skill_multiplier(power) : (swings - 1 + skill_multiplier(power)) / swings;
}

int64_t death_exp_penalty(int64_t exp, int64_t exp_to_next) {
	return std::min(std::max<int64_t>(exp, 0), std::max<int64_t>(exp_to_next, 0) / 10);
}

}  // namespace Combat
