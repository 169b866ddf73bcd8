// What passes between the player and whoever gives quests, in one talk: paying, a new quest, or "not yet".
#pragma once
#include <string>
#include <vector>

class GameData;
class Player;

struct QuestTalk {
	enum What { Nothing, Paid, Taken, NotYet, Busy } what = Nothing;
	std::vector<std::string> toasts;  // in this order
	std::string              said;    // by the giver, of the new quest

	// `quiet`: one came for something else, so only what matters is said.
	static QuestTalk with(Player& who, const GameData& data, const std::string& giver, const std::string& name, bool quiet = false);
};
