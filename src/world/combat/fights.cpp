#include "world/combat/fights.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "rules/game.h"
#include "world/combat/time_scale.h"
#include "world/stage.h"

Fights::Fights(Stage& stage) : _stage(stage), signs(stage.ui, stage.frame, stage.game.platform, stage.game.player) {
	fell.connect(*this, [this] { kills.streak.end(); });
}

void Fights::watch(MonsterBody& monster) {
	monster.died.connect(*this, [this](MonsterBody& who) { kills.died(who); });
	monster.hit_player.connect(*this, [this](MonsterBody& who) { hurt.struck(who); });
	monster.summon_requested.connect(*this, [this](MonsterBody& who, std::string whom, Vec3 where) { hurt.called(who, whom, where); });
	monster.staggered.connect(*this, [this](MonsterBody& who) {
		_stage.body.camera.shake_kind("stagger");
		_stage.time.hitstop("stagger");
		_stage.toast(fill("%s가 비틀거린다! 지금 때리면 %d%% 더 아프다.", who.data.name.empty() ? "몬스터" : who.data.name, (Poise::STAGGER_MULT - 1) * 100));
	});
}
