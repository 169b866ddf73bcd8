// Talking to villagers: the greeting with the wrong name, then what they have to offer.
#pragma once
#include "actors/people/npc_body.h"
#include "world/stage.h"

class NpcTalk {
public:
	explicit NpcTalk(Stage& stage) : _stage(stage) {}

	void talk_to(NpcBody* npc);
	void point_out(NpcBody* npc);  // who would answer now: its name tells the key; null: nobody

	static std::vector<std::string> services_of(const GameData& data, const NpcBody& npc);

private:
	Stage&          _stage;
	Handle<NpcBody> _near;
};
