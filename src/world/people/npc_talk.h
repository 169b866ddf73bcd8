// Talking to villagers: the greeting with the wrong name, then what they have to offer.
#pragma once
#include "actors/people/npc_body.h"
#include "rules/content/game_data.h"

struct Stage;

class NpcTalk : public Tracked {
public:
	explicit NpcTalk(Stage& stage);

	void talk_to(NpcBody* npc);
	void point_out(NpcBody* npc);  // who would answer now: its name tells the key; null: nobody

	static std::vector<std::string> services_of(const GameData& data, const NpcBody& npc);

private:
	Stage&          _stage;
	Handle<NpcBody> _near;

	void ask_for_quest(const NpcBody& npc);
};
