// Who strikes whom, and what comes of it. Each side of a fight has a file of its own.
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

	void watch(MonsterBody& monster);  // hears its signals

	Signal<MonsterBody&> slain;  // by whomever: dungeon, tower, duel and daily tasks go by it. What it pays is paid by then, but a host pays its guests later
	Signal<>             fell;   // the player: ride, run, climb, duel, building end now, before the body is moved

private:
	Stage& _stage;

public:
	HitSigns signs;  // on the screen
	Kills    kills{_stage, slain};
	Hits     hits{_stage, kills, signs};
	Hurt     hurt{_stage, signs, fell};
	Skills   skills{_stage, hits, signs};
};
