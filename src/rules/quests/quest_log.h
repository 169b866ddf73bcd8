// Which quest a villager offers, how far the player has come with it, how it is done, and what finishing it pays.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/character/learned.h"
#include "rules/content/game_data.h"
#include "rules/settings/platform.h"

struct QuestDone : Result {
	int64_t exp = 0, gold = 0;  // the gold is paid already; the caller must give the experience
	Counts  items;
};

namespace QuestLog {

std::string resolve_giver(const std::string& giver);  // the villager who gives this villager's quests, mostly themselves

// The villager's next quest, or else a new one that can be repeated; empty() when there is none.
ActiveQuest offer(const CharacterState& state, const GameData& data, const std::string& giver = "village_chief");
// False when the content no longer has what the quest asks for, or when the character's job can't lead to a job of the
// wanted tier. Such a quest is neither offered nor kept.
bool is_possible(const Quest& quest, const CharacterState& state, const GameData& data);
std::string how_to(const ActiveQuest& quest, const GameData& data, const Character& who, PlayedBy by);

bool track(ActiveQuest& quest, std::string_view event, std::string_view target, int64_t amount = 1);  // true when complete
bool sync_collect(ActiveQuest& quest, const Inventory& bag);  // true when the progress has changed; it can also get smaller
bool is_complete(const ActiveQuest& quest);
bool mark_flag(CharacterState& state, const std::string& flag);  // true when the flag is new

QuestDone complete(Character& who, const ActiveQuest& quest);

}  // namespace QuestLog
