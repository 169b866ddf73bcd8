// How each monster fights: from which distance, how long it winds up, and the numbers of its shots, charges and calls for
// help. The player's shots fly by the same rules.
#pragma once
#include "core/geometry.h"
#include "rules/content/records.h"

namespace MobAi {

enum class Fight { Melee, Ranged, Charger, Summoner };  // a summoner also shoots

inline constexpr double MELEE_RANGE   = 2.2;  // m
inline constexpr double BOLT_RADIUS   = 0.9;  // m: a bolt that comes so near to its goal hits it
inline constexpr double BOLT_LIFE     = 2.5;  // s
inline constexpr double CHARGE_RADIUS = 1.3;  // m: it runs into whoever is so near; heights don't count
inline constexpr double CHARGE_DIST   = 14;   // m of one run
inline constexpr double CHARGE_REST   = 1.2;  // s of standing still after it
inline constexpr double CHARGE_AGAIN  = 4;    // s from one wind-up to the next
inline constexpr double CHARGE_DAMAGE = 1.6;  // ×
inline constexpr double SUMMON_AGAIN  = 8;    // s from one wind-up to the next
inline constexpr double MINION_REWARD = 0.35; // × what its kill pays

Fight  fight(const Monster& monster);
double attack_range(const Monster& monster);  // m
double min_range(const Monster& monster);     // m: when somebody is closer, it backs off
int    move_intent(const Monster& monster, double distance);  // 1 nearer, -1 away, 0 stay
double tell_time(const Monster& monster, double melee);       // s of warning before each attack

double bolt_speed(const Monster& monster);  // m/s
Vec3   bolt_step(const Vec3& at, const Vec3& goal, double speed, double seconds);  // never past the goal
bool   bolt_hits(const Vec3& at, const Vec3& goal, double radius = BOLT_RADIUS);
inline bool bolt_expired(double age, double limit = BOLT_LIFE) { return age >= limit; }

double charge_speed(const Monster& monster);  // m/s
bool   charge_ready(const Monster& monster, double distance, double wait_left);
Vec3   charge_dir(const Vec3& from, const Vec3& to);  // over the ground
bool   charge_hits(const Vec3& at, const Vec3& target, double radius = CHARGE_RADIUS);
inline bool charge_spent(double run, double limit = CHARGE_DIST) { return run >= limit; }

std::string summon_id(const Monster& monster);  // "" for a monster that calls nobody
int    summon_max(const Monster& monster);
bool   summon_ready(const Monster& monster, int alive, double wait_left);
Vec3   summon_spot(const Vec3& center, int index, int total);  // on a circle around the summoner

}  // namespace MobAi
