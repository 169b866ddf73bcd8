#include "world/life/upgrade_scene.h"

#include "core/random.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/gear/upgrade.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/stage.h"

UpgradeScene::UpgradeScene(Stage& stage) : _stage(stage) {
	_stage.wishes.upgrade_requested.connect(*this, [this](std::string item, GearSlot) { strike(item); });
	_stage.game.player.gear_broke.connect(*this, [this](GearSlot slot, std::string item) {
		const Game& game = _stage.game;
		_stage.toast(fill("쨍! [%s] %s가 부서졌다. 대장간%s에서 고치자!", Equipment::slot_name(slot), game.data.items.name_of(item), game.platform.hint("(F4)", "")));
	});
}

void UpgradeScene::strike(const std::string& id) {
	Game&       game = _stage.game;
	const Item& item = game.data.items[id];
	Random      luck(unpredictable_seed());
	double      roll = luck.real();
	double      break_roll = luck.real();
	Upgrade::Attempt done  = Upgrade::attempt(game.player, item, roll, break_roll);
	if (!done) return _stage.toast(done.reason);

	const std::string name = game.data.items.name_of(id);
	switch (done.kind) {
		case Upgrade::Outcome::Up:
			_stage.sfx.play("unlock");
			game.player.bump("upgrades");
			break;
		case Upgrade::Outcome::Break:
			_stage.sfx.play("death");
			game.player.bump("upgrade_breaks");
			game.gossip.record("gear_broke", {"", name, done.from + 1});
			break;
		default: _stage.sfx.play("hurt");
	}
	_stage.hud.toast(Upgrade::result_text(done, name), id);
	game.player.refresh_hp();
	game.player.equipment_changed();
}
