// A villager as a fighter: nothing can hurt the real one, who steps out of the world as long as this one stands in it.
// It is this player's own, also in somebody else's room.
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

	static bool agrees(const std::string& villager);                // each always answers the same
	static int  level_of(const std::string& villager, int player);  // that the bars show; it fights at the player's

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
