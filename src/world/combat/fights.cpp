#include "world/combat/fights.h"

#include "actors/player/player_body.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "world/combat/skill_cast.h"
#include "world/stage.h"

Fights::Fights(Stage& stage) : _stage(stage) {
	_stage.body.used_skill.connect(*this, [this] { cast_skill(_stage, _stage.body); });
	_stage.game.player.died.connect(*this, [this] { fell(); });
}

void Fights::watch(MonsterBody&) {}
