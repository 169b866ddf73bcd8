// Every number of the fight between the player and monsters.
#pragma once
#include "core/geometry.h"
#include "rules/content/records.h"

// How one swing looks, sounds and slows the feet.
struct SwingProfile {
	std::string style = "slash";  // slash, stab, heavy, punch
	double time = 0.35;           // s
	double move_mult = 0.8;       // on the walking speed
	double trail_root = 0.55, trail_tip = 1.45;  // m along the arm
	std::string sfx = "swing";
};

namespace Combat {

inline constexpr double GUARD_PERFECT_TIME = 0.2;  // s; a guard raised no longer ago stops everything
inline constexpr double GUARD_ANGLE = 120, GUARD_SLOW = 0.45;  // °, full width; on the walking speed
inline constexpr double OWNER_ATTACK_INTERVAL = 0.05;  // s

int64_t player_attack(int level, double growth = 1, int64_t weapon_atk = 0);
int64_t player_defense(int level, int64_t gear_def = 0);
int64_t mitigate(int64_t damage, int64_t defense);  // at least 1
int64_t monster_damage(const Monster& monster, int64_t defense);  // one blow, after defence

double  block_ratio(int64_t shield_def, int plus = 0);
int64_t guarded_damage(int64_t damage, double ratio, bool perfect = false);  // may be 0
bool    in_guard_arc(const Vec3& facing, const Vec3& to_attacker, double angle = GUARD_ANGLE);

double  attack_interval(std::string_view shape, int plus = 0);  // s
double  shape_power(std::string_view shape);  // slow weapons hit harder in proportion
SwingProfile swing_profile(std::string_view shape, double interval = 0);
double  swing_move_mult(const SwingProfile& profile, bool swinging);
double  attacks_per_second(std::string_view shape, int plus = 0);
std::string speed_label(std::string_view shape, int plus = 0);

double  skill_cooldown(int power);  // s
double  skill_multiplier(int power);
int64_t skill_damage(int64_t attack, int power);
double  skill_dps_ratio(int power, double weapon_interval);

int64_t death_exp_penalty(int64_t exp, int64_t exp_to_next);
bool    is_backstab(const Vec3& facing, const Vec3& to_player);

}  // namespace Combat
