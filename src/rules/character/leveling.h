// Levels: how much experience each needs, what a kill is worth, and how a gain turns into levels.
#pragma once
#include "rules/character/character_state.h"
#include "rules/content/records.h"

struct LevelGain {
	int levels = 0, from = 1, to = 1;
};

namespace Leveling {

inline constexpr int MAX_LEVEL = 100, UNLIMITED_LEVEL = 999999;
inline constexpr int UNDER_LEVEL_TOLERANCE = 8;  // up to so many levels above a monster, a character still gets all of its experience
inline constexpr double BOSS_MULT = 8, MIN_EXP_RATIO = 0.05;

bool    is_unlimited(std::string_view name, std::string_view owner);  // large and small letters count as equal; an empty owner is nobody
int     level_cap(const CharacterState& state, std::string_view owner);
int64_t exp_to_next(int level, int cap = MAX_LEVEL);  // 0 at the cap
int64_t total_exp_for(int level, int cap = MAX_LEVEL);
int64_t monster_exp(const Monster& monster, int player_level = 1);  // at least 1

// At the highest level further experience is added to the flag "over_exp". An amount below 1 changes nothing. `cap` has no
// default, because the owner may have levels beyond the usual cap, and would lose them.
LevelGain gain_exp(CharacterState& state, int64_t amount, int cap);
double    progress(const CharacterState& state, int cap);  // 0..1

}  // namespace Leveling
