// Picking pockets: one try a game day at each villager, while they look the other way (Combat::is_backstab).
#pragma once
#include "core/result.h"
#include "rules/quests/trial_gauge.h"

namespace Steal {

inline constexpr int         BUST_AT = 3;  // being caught so often on one game day leads to jail
inline constexpr const char* WHY     = "소매치기를 하다 붙잡혔다";

struct Theft : Tried {
	bool busted = false;  // the player goes to jail, and WHY tells for what
};

Result  can_today(const CharacterState& state, std::string_view npc, std::string_view npc_name);
Theft   attempt(Character& who, const std::string& npc, std::string_view npc_name, bool hit);
int64_t successes(const CharacterState& state);

}  // namespace Steal
