// Watches one visit to a dungeon, to see which of its trials the player passes. Times are seconds of the game's clock.
#pragma once
#include "rules/character/character_state.h"

namespace RunTracker {

inline constexpr double GRACE = 15;  // a blessing or curse that is cast again within so many seconds counts as never interrupted

void begin(CharacterState& state, const std::string& dungeon, double now);
bool active_in(const CharacterState& state, std::string_view dungeon);
void abandon(CharacterState& state);

// All of these do nothing without a run.
void swing(CharacterState& state, bool hit);
void detected(CharacterState& state);  // a monster's blow landed
void boss_engage(CharacterState& state, bool eclipse, double now);  // only the first call of a visit counts
void cast(CharacterState& state, std::string_view kind, double now);  // "buff" or "debuff", during the boss fight
void tick(CharacterState& state, double now);

Texts earned(const CharacterState& state);  // trials so far
bool  grant(CharacterState& state, const std::string& trial);  // true when new
std::string line(const CharacterState& state);

}  // namespace RunTracker
