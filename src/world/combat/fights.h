// Who strikes whom, and what comes of it.
#pragma once
#include "core/signal.h"

class MonsterBody;
struct Stage;

class Fights : public Tracked {
public:
	explicit Fights(Stage& stage);

	void watch(MonsterBody& monster);  // hears its signals

	Signal<MonsterBody&> slain;  // and its reward is paid: dungeon, tower, duel and daily tasks go by it
	Signal<>             fell;   // the player: ride, run, climb, duel, building end now, before the body is moved

private:
	Stage& _stage;
};
