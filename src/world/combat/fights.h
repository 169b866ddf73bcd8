// Fights between the player and monsters. Hits is what the player does to monsters, Hurt what happens to the player, Kills
// what a death pays, Skills the skills.
#pragma once
#include "core/signal.h"
#include "screens/overlays/hit_signs.h"
#include "world/combat/hits.h"
#include "world/combat/hurt.h"
#include "world/combat/kills.h"
#include "world/combat/skills.h"

class Fights : public Tracked {
public:
	explicit Fights(Stage& stage);

	void watch(MonsterBody& monster);  // listens to a new monster's signals

	Signal<MonsterBody&> slain;  // a monster has died, whoever killed it. The player here has their reward already; a host pays its guests later
	Signal<>             fell;   // the player has died: rides, climbs, duels and building end now, before the body is moved

private:
	Stage& _stage;

public:
	HitSigns signs;  // on the screen
	Kills    kills{_stage, slain};
	Hits     hits{_stage, kills, signs};
	Hurt     hurt{_stage, signs, fell};
	Skills   skills{_stage, hits, signs};
};
