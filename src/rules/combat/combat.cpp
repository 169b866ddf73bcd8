#include "rules/combat/combat.h"
#include <algorithm>
#include "core/text.h"

namespace {

constexpr double SHAPE_REF = 0.38;  // s, the sword's interval: its power is 1
constexpr double DEF_SCALE = 250;   // so much defence halves a blow
constexpr double GUARD_BASE = 0.45, GUARD_MAX = 0.88, GUARD_SOFT = 120, GUARD_PLUS = 0.06;

struct Shape {
	std::string_view shape;
	double interval;  // s between swings at +0
	const char* style;
	double time, move_mult, trail_root, trail_tip;
	const char* sfx;
};
constexpr Shape SHAPES[] = {
	{"dagger",     0.24, "slash", 0.20, 0.92, 0.40, 0.95, "swing_st"},
	{"sword",      0.38, "slash", 0.30, 0.82, 0.55, 1.45, "swing"},
	{"spear",      0.46, "stab",  0.32, 0.70, 0.60, 2.00, "swing_st"},
	{"bow",        0.44, "stab",  0.34, 0.85, 0.35, 0.80, "swing_st"},
	{"staff",      0.50, "stab",  0.38, 0.75, 0.50, 1.55, "swing"},
	{"axe",        0.56, "heavy", 0.44, 0.60, 0.55, 1.35, "swing_hv"},
	{"mace",       0.62, "heavy", 0.50, 0.55, 0.50, 1.20, "swing_hv"},
	{"pick",       0.58, "heavy", 0.46, 0.60, 0.52, 1.25, "swing_hv"},
	{"rod",        0.62, "stab",  0.40, 0.80, 0.45, 1.30, "swing_st"},
	{"torch",      0.42, "slash", 0.32, 0.85, 0.45, 1.00, "swing"},
	{"greatsword", 0.78, "heavy", 0.60, 0.42, 0.70, 2.10, "swing_hv"},
	{"shield",     0.55, "heavy", 0.42, 0.65, 0.40, 0.85, "swing_hv"},
	{"none",       0.45, "punch", 0.26, 0.90, 0.30, 0.70, "swing"},
};
constexpr Shape OTHER = {"", 0.45, "slash", 0.35, 0.8, 0.55, 1.45, "swing"};

const Shape& row(std::string_view shape) {
	const auto found = std::find_if(std::begin(SHAPES), std::end(SHAPES), [&](const Shape& s) { return s.shape == shape; });
	return found == std::end(SHAPES) ? OTHER : *found;
}

int64_t rounded(double value) { return saturated(round_half_away(value)); }
double above_zero(int64_t value) { return static_cast<double>(std::max<int64_t>(value, 0)); }

// The cosine between two directions on the ground; nothing when either is too short to tell.
std::optional<double> flat_cosine(Vec3 a, Vec3 b, double shortest) {
	a.y = b.y = 0;
	const double lengths_a = glm::length(a), lengths_b = glm::length(b);
	if (lengths_a < shortest || lengths_b < shortest) return std::nullopt;
	return glm::dot(a, b) / (lengths_a * lengths_b);
}

}  // namespace

int64_t Combat::player_attack(int level, double growth, int64_t weapon_atk) {
	const double base = 5 + std::max(level, 1) * 3.0 + above_zero(weapon_atk);
	return std::max<int64_t>(1, rounded(base * std::max(growth, 0.1)));
}

int64_t Combat::player_defense(int level, int64_t gear_def) { return std::max(level, 1) - 1 + std::max<int64_t>(gear_def, 0); }

int64_t Combat::mitigate(int64_t damage, int64_t defense) {
	return std::max<int64_t>(1, rounded(above_zero(damage) * DEF_SCALE / (DEF_SCALE + above_zero(defense))));
}

int64_t Combat::monster_damage(const Monster& monster, int64_t defense) {
	return mitigate(monster.atk + static_cast<int64_t>(std::floor(monster.level * 0.5)), defense);
}

double Combat::block_ratio(int64_t shield_def, int plus) {
	const double d = above_zero(shield_def) * (1 + GUARD_PLUS * std::max(plus, 0));
	return clamp(GUARD_BASE + (GUARD_MAX - GUARD_BASE) * (d / (d + GUARD_SOFT)), 0, GUARD_MAX);
}

int64_t Combat::guarded_damage(int64_t damage, double ratio, bool perfect) {
	return perfect ? 0 : rounded(above_zero(damage) * (1 - clamp(ratio, 0, 1)));
}

bool Combat::in_guard_arc(const Vec3& facing, const Vec3& to_attacker, double angle) {
	const std::optional<double> cosine = flat_cosine(facing, to_attacker, 0.001);
	return !cosine || *cosine >= std::cos(radians(clamp(angle, 0, 360) / 2)) - 1e-12;
}

double Combat::attack_interval(std::string_view shape, int plus) {
	return std::max(0.12, row(shape).interval * (1 - clamp(std::max(plus, 0) * 0.004, 0, 0.45)));
}

double Combat::shape_power(std::string_view shape) { return row(shape).interval / SHAPE_REF; }

SwingProfile Combat::swing_profile(std::string_view shape, double interval) {
	const Shape& s = row(shape);
	const double time = interval > 0 ? std::min(s.time, interval * 0.85) : s.time;
	return {s.style, std::max(0.08, time), s.move_mult, s.trail_root, s.trail_tip, s.sfx};
}

double Combat::swing_move_mult(const SwingProfile& profile, bool swinging) { return swinging ? clamp(profile.move_mult, 0.1, 1) : 1; }
double Combat::attacks_per_second(std::string_view shape, int plus) { return 1 / attack_interval(shape, plus); }

std::string Combat::speed_label(std::string_view shape, int plus) {
	const double rate = attacks_per_second(shape, plus);
	return fill("%s (초당 %.1f대)", rate >= 3 ? "번개" : rate >= 2.2 ? "빠름" : rate <= 1.4 ? "느림" : "보통", rate);
}

double Combat::skill_cooldown(int power) { return clamp(1 + std::max(power, 1) / 100.0, 1, 12); }
double Combat::skill_multiplier(int power) { return 1 + std::max(power, 1) / 100.0 * 1.4; }

int64_t Combat::skill_damage(int64_t attack, int power) {
	return std::max<int64_t>(1, rounded(static_cast<double>(std::max<int64_t>(attack, 1)) * skill_multiplier(power)));
}

double Combat::skill_dps_ratio(int power, double weapon_interval) {
	const double swings = skill_cooldown(power) / std::max(weapon_interval, 0.12);
	return swings <= 1 ? skill_multiplier(power) : (swings - 1 + skill_multiplier(power)) / swings;
}

int64_t Combat::death_exp_penalty(int64_t exp, int64_t exp_to_next) {
	return std::min(std::max<int64_t>(exp, 0), std::max<int64_t>(exp_to_next, 0) / 10);
}

bool Combat::is_backstab(const Vec3& facing, const Vec3& to_player) {
	const std::optional<double> cosine = flat_cosine(facing, to_player, 0.01);
	return cosine && *cosine < -0.3;
}
