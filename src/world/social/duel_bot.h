// The fighter that a villager sends to a duel. The villager can't be hurt, and is gone from the world while the fighter is
// there. Only this player's game knows the fighter, even in a friend's room.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <string>

class MonsterBody;
class NpcBody;
struct Stage;

class DuelBot {
public:
	explicit DuelBot(Stage& stage) : _stage(stage) {}

	static bool agrees(const std::string& villager);                // does this villager accept duels? The answer is always the same
	static int  level_of(const std::string& villager, int player);  // the level that is shown; the fighter is really as strong as the player

	void         stand_up(NpcBody& villager);
	void         vanish();
	MonsterBody* body() const { return _body.get(); }

private:
	Stage&              _stage;
	Handle<MonsterBody> _body;
	Handle<NpcBody>     _villager;

	void show_villager(bool on) const;
	Vec3 free_spot() const;
};
