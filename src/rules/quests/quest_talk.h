// One talk between the player and a villager who gives quests: the villager pays for a finished quest, offers a new one,
// or says "not yet".
#pragma once
#include <string>
#include <vector>

class GameData;
class Player;

struct QuestTalk {
	enum What { Nothing, Paid, Taken, NotYet, Busy } what = Nothing;
	std::vector<std::string> toasts;  // in this order
	std::string              said;    // by the giver, of the new quest

	// `quiet`: the player came for something else, so only important things are said.
	static QuestTalk with(Player& who, const GameData& data, const std::string& giver, const std::string& name, bool quiet = false);
};
