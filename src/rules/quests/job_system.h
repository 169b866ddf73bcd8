// Which jobs a character can take, how far it has come toward each, and the change of job itself.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"
#include "rules/settings/platform.h"

// A row at the job office.
struct JobOption {
	std::string id, name;
	int         tier = 1;
	bool        hidden = false;
	bool        locked = false;     // not found yet: name and description are masked
	bool        available = false;
	std::string reason, desc;       // why not
	int64_t     have = 0, need = 1;
};

struct JobAdvance : Result {
	std::string job;
	std::vector<std::string> unlocks;
};

namespace JobSystem {

inline constexpr int TIER_LEVELS[] = {0, 5, 40, 80};  // the levels from which each tier opens, to show them. What really counts is the level in the job's own record

struct Progress { int64_t have = 1, need = 1; };

std::string how_to(const Job& job, PlayedBy by);  // what the player must do for it
std::string stat_key(const JobCondition& condition);  // the counter that it watches, "" for none
Progress    progress(const CharacterState& state, const std::optional<JobCondition>& condition);
Result      can_advance(const CharacterState& state, const Job& job);

std::string unlock_hint(const Job& job);
bool is_recorded(const CharacterState& state, std::string_view job);
bool record_unlock(CharacterState& state, const std::string& job);  // true when new
bool is_unlocked(const Character& who, const Job& job);
// Notes the hidden jobs whose conditions are met now. They stay known, even when the condition no longer holds.
std::vector<const Job*> refresh_unlocks(Character& who, const Table<Job>& jobs);
std::vector<JobOption>  options_for(const Character& who, const Table<Job>& jobs, bool reveal_locked);

JobAdvance advance(Character& who, const Job& job);
void       abandon(CharacterState& state);  // back to novice

}  // namespace JobSystem
