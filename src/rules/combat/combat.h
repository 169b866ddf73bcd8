// Every number of the fight between player and monsters: attack, defence, shields, swings, skills.
#pragma once
#include "core/geometry.h"
#include "rules/gear/weapons.h"

#include <string>
#include <string_view>

struct Monster;

namespace Combat {

inline constexpr double GUARD_PERFECT_TIME = 0.2;   // for so many seconds after the shield was raised, it stops a blow completely
inline constexpr double GUARD_ANGLE        = 120;   // ° from one edge to the other
inline constexpr double GUARD_SLOW         = 0.45;  // × walking speed
inline constexpr double SHAPE_REF          = 0.38;  // s between a sword's swings: shape power 1
inline constexpr double OWNER_ATTACK_INTERVAL = 0.05;

int64_t player_attack(int level, double growth = 1, int64_t weapon_atk = 0);  // raw
int64_t player_defense(int level, int64_t gear_def = 0);
int64_t mitigate(int64_t damage, int64_t defense);                            // at least 1
// The damage of one blow on the player. With `total_def` 0 or more, that counts instead of the defence that follows from
// level and gear.
int64_t monster_damage(const Monster& monster, int player_level, int64_t gear_def = 0, int64_t total_def = -1);

double  block_ratio(int64_t shield_def, int plus = 0);                        // share of a blow that a raised shield stops
int64_t guarded_damage(int64_t damage, double ratio, bool perfect = false);   // may be 0
bool    in_guard_arc(const Vec3& facing, const Vec3& to_attacker, double degrees = GUARD_ANGLE);
bool    is_backstab(const Vec3& facing, const Vec3& to_player);               // is the player behind a monster that faces this way?

// A slow weapon strikes harder in proportion: all weapons do about the same damage in the same time.
double      attack_interval(std::string_view shape, int plus = 0);            // s
double      shape_power(std::string_view shape);                              // × attack
double      attacks_per_second(std::string_view shape, int plus = 0);
std::string speed_label(std::string_view shape, int plus = 0);

Weapon::Swing swing_profile(std::string_view shape, double interval = 0);  // shortened when it would last longer than the interval allows
double        swing_move_mult(const Weapon::Swing& swing, bool swinging);

double  skill_cooldown(int64_t power);  // s
double  skill_multiplier(int64_t power);
int64_t skill_damage(int64_t attack, int64_t power);
double  skill_dps_ratio(int64_t power, double weapon_interval);
int64_t death_exp_penalty(int64_t exp, int64_t exp_to_next);

}  // namespace Combat
