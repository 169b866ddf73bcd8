// How monsters and rewards scale with the level. A boss keeps what its record says.
#pragma once
#include "rules/content/records.h"

namespace Balance {

// A monster that glitters.
inline constexpr double RARE_HP_MULT = 3, RARE_REWARD_MULT = 5, RARE_SCALE = 1.25;

double  hp_mult(int level, bool boss = false);
int64_t mob_hp(const Monster& monster);  // its hit points in a fight, which may differ from its record
double  reward_mult(int level, bool boss = false);
double  gold_mult(int level, bool boss = false);  // a further factor for gold alone, which matters at high levels
inline double mob_reward_mult(const Monster& monster) { return reward_mult(monster.level, monster.boss); }
double  expected_kill_gold(int level);  // gold that an ordinary kill brings on average; rewards for errands and prices are worked out from it

// How many times a row of drops pays out. When the average is no whole number, `roll` (0..1) decides whether it is
// rounded up or down.
int64_t drop_batches(double chance, int level, bool boss, double roll);

}  // namespace Balance
