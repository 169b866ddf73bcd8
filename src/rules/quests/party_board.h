// Each game day ten parties look for members, and all of them turn the player down. Bearing that is one of the trials for
// a job.
#pragma once
#include "rules/content/game_data.h"
#include "rules/quests/trial_gauge.h"

namespace PartyBoard {

inline constexpr int ADS_PER_DAY = 10;

struct Ad {
	int         index = 0;
	std::string leader, want, place;
	int         need = 2;
	std::string title;  // ready to show
};
Ad              ad(int day, int index);  // the same for everybody
std::vector<Ad> ads(const CharacterState& state);  // today's, by the game's calendar

bool        can_apply(const CharacterState& state, int index);  // once a day for each
Tried       apply(Character& who, int index, const Table<Job>& jobs);
int64_t     rejected_count(const CharacterState& state);
std::string endure_line(int64_t count);  // how one feels about so many refusals

}  // namespace PartyBoard
