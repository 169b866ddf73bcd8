// One visit to a dungeon, watched for the trials that it may earn. Times are seconds of the game clock.
#pragma once
#include "rules/character/character_state.h"

namespace RunTracker {

inline constexpr double GRACE = 15;  // s between two casts that still count as without a gap

void begin(CharacterState& state, const std::string& dungeon, double now);
bool active_in(const CharacterState& state, std::string_view dungeon);
void abandon(CharacterState& state);

// All of these do nothing without a run.
void swing(CharacterState& state, bool hit);
void detected(CharacterState& state);  // a monster's blow landed
void boss_engage(CharacterState& state, bool eclipse, double now);  // the first one counts
void cast(CharacterState& state, std::string_view kind, double now);  // "buff" or "debuff", during the boss fight
void tick(CharacterState& state, double now);

Texts earned(const CharacterState& state);  // trials so far
bool  grant(CharacterState& state, const std::string& trial);  // true when new
std::string line(const CharacterState& state);

}  // namespace RunTracker
