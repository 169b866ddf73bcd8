#include "world/life/mount_scene.h"

#include "actors/player/horse_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "models/beings/horse.h"
#include "rules/game.h"
#include "rules/movement/mount.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/stage.h"

MountScene::MountScene(Stage& stage) : _stage(stage) {
	_stage.wishes.mount_requested.connect(*this, [this] { toggle(); });
	_stage.body.ride_blocked.connect(*this, [this](std::string why) { dismount(why); });
	_stage.fights.fell.connect(*this, [this] { dismount(); });
	_stage.session.arrived.connect(*this, [this] { go_on(); });
	_stage.game.player.replaced.connect(*this, [this] {  // another character is played now, who may also be riding: so the old one's record isn't changed
		if (_horse) _horse->remove_later();
		_horse = {};
		_stage.body.set_riding(false);
	});
}

bool MountScene::has_whistle() const { return _stage.game.player.count_of(Mount::ITEM_ID) > 0 || _stage.game.creative.enabled(); }

void MountScene::toggle() {
	const PlayerBody& body = _stage.body;
	if (body.riding) return dismount("말에서 내렸다.");
	Result may = Mount::can_mount({.whistle  = has_whistle(),
	                               .dead     = _stage.game.player.hp <= 0,
	                               .jailed   = body.facts.jailed,
	                               .swimming = body.swimming,
	                               .flying   = body.flying,
	                               .building = body.build_mode}, _stage.game.platform.played_by());
	if (!may) return _stage.toast(may.reason);
	mount();
}

void MountScene::mount() {
	const Mount::Coat& coat = Mount::coat(_stage.character().name);
	if (_horse) _horse->remove_now();
	_horse = _stage.body.add(std::make_unique<HorseBody>(_stage.body.limbs, horse(_stage.models, coat.colour)));
	_stage.body.set_riding(true);
	_stage.character().mount.riding = true;
	_stage.sfx.play("levelup");
	_stage.toast(fill(_stage.game.platform.hint("%s에 올라탔다! 훨씬 빠르다. (F로 내리기)", "%s에 올라탔다! 훨씬 빠르다. (내리려면 [내리기])"), coat.name));
}

void MountScene::dismount(const std::string& why) {
	if (!_stage.body.riding && !_horse) return;
	if (_horse) _horse->remove_later();
	_horse = {};
	_stage.body.set_riding(false);
	_stage.character().mount.riding = false;
	if (!why.empty()) _stage.toast(why);
}

void MountScene::go_on() {
	if (!_stage.character().mount.riding) return;
	if (has_whistle()) mount();
	else _stage.character().mount.riding = false;
}
