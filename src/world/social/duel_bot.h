// Who fights a duel for a villager, whom nothing can hurt: a fighter of straw and iron that stands up near by. It is this
// player's own, also in somebody else's room.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <string>

class MonsterBody;
struct Stage;

class DuelBot {
public:
	explicit DuelBot(Stage& stage) : _stage(stage) {}

	static bool agrees(const std::string& villager);                // each always answers the same
	static int  level_of(const std::string& villager, int player);  // that the bars show; it fights at the player's

	void         stand_up(const std::string& villager);
	void         vanish();
	MonsterBody* body() const { return _body.get(); }

private:
	Stage&              _stage;
	Handle<MonsterBody> _body;

	Vec3 free_spot() const;
};
