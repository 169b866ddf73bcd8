// At every healing lake there is a traveller. They ask for three errands, and then for something secret. What the player
// has done for them is remembered for each lake.
#pragma once
#include "rules/character/character_state.h"
#include "rules/content/game_data.h"
#include "rules/land/world_map.h"

class Player;

namespace Wanderers {

inline constexpr int HIDDEN_AFTER = 3;  // errands

struct Wish {
	bool        hidden = false;
	std::string item;  // "" for no wish
	int64_t     count = 1;
	std::string line, title;

	bool empty() const { return item.empty(); }
};

const Wanderer* who(Chunk chunk, const Table<Wanderer>& all);  // null only without any wanderers
bool            met(const CharacterState& state, const std::string& land);  // talked to there before
Wish            offer(const CharacterState& state, const std::string& land, const Wanderer& wanderer, const Table<Item>& items);

int64_t reward_gold(int level, bool hidden);
int64_t reward_exp(int level, bool hidden);

struct Answer {
	std::string toast;
	bool        paid    = false;
	bool        romance = false;  // true: nothing is said here, because the runaway knight's own questions come next
};
Answer talk(Player& who, const std::string& land, const Wanderer& wanderer, const Table<Item>& items);

}  // namespace Wanderers
