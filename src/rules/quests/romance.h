// The runaway knight wants to know: romance or efficiency? Three romantic answers make a magic swordsman.
#pragma once
#include "rules/quests/trial_gauge.h"

namespace Romance {

inline constexpr int         NEED     = 3;
inline constexpr const char* TRIAL_ID = "romance_over_efficiency";

struct Question {
	std::string_view ask, romantic, efficient;
	std::string_view after;  // what the knight says to the romantic choice
};
const Question& question(const CharacterState& state);  // the next question; after an "efficient" (heartless) answer the same one comes again
int64_t picks(const CharacterState& state);             // romantic answers so far
bool    passed(const CharacterState& state);

Tried answer(Character& who, const std::string& knight, bool romantic);

}  // namespace Romance
