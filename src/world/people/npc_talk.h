// Talking to people: a greeting with the wrong name, then a line of their own, then what they have to offer.
#pragma once
#include "actors/people/npc_body.h"
#include "core/handle.h"

class Fallen;
class NpcServices;
class WandererScene;
struct Stage;

class NpcTalk : public Tracked {
public:
	NpcTalk(Stage& stage, NpcServices& services, Fallen& fallen, WandererScene& wanderers);

	void talk_to(NpcBody* npc);
	void point_out(NpcBody* npc);  // the villager who would answer now gets a sign with the key over their head; null: nobody
	void gossip(double dt);        // call it each frame: villagers who are near each other talk about the player

private:
	static constexpr double FIRST_GOSSIP = 4, GOSSIP_EVERY = 9;  // s

	Stage&          _stage;
	NpcServices&    _services;
	Fallen&         _fallen;
	WandererScene&  _wanderers;
	Handle<NpcBody> _near;
	double          _gossip_wait = FIRST_GOSSIP;

	bool tell_rumour(NpcBody& npc, double seconds);
};
