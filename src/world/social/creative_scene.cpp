#include "world/social/creative_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "engine/ui/ui.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/life/pet.h"
#include "rules/player/owner_gifts.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/social/jail.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/character_session.h"
#include "world/stage.h"

CreativeScene::CreativeScene(Stage& stage) : _stage(stage) {
	Game& game = _stage.game;
	game.creative.changed.connect(*this, [this](bool on) { switched(on); });
	game.player.replaced.connect(*this, [this] {
		Creative& creative = _stage.game.creative;
		if (!creative.is_owner_here(_stage.character().name)) creative.set_enabled(false);
	});
	_stage.session.arrived.connect(*this, [this] { welcome(); });
	_stage.wishes.setting_picked.connect(*this, [this](Setting setting) {
		if (setting == Setting::Creative) toggle();
	});
	_stage.input.listen(*this, [this](const Event& event) { return hear(event); });
}

bool CreativeScene::hear(const Event& event) {
	if (event.ctrl || _stage.ui.covers_hud() || _stage.ui.is_typing()) return false;
	if (event.tapped(Key::V)) show_everything();
	else if (event.tapped(Key::C) && _stage.hud.hands_free()) toggle();
	else return false;
	return true;
}

void CreativeScene::toggle() {
	Creative& creative = _stage.game.creative;
	if (!creative.is_owner(_stage.character().name)) return _stage.toast(fill("크리에이티브는 이 게임의 주인장만 쓸 수 있다.  기기번호: %s", creative.device_code));
	if (!creative.device_allowed()) return _stage.toast(fill("이 기기는 주인장 기기가 아니다.  기기번호: %s", creative.device_code));
	if (_stage.game.jail.locked()) return _stage.toast("감옥에서는 크리에이티브를 못 쓴다. 열심히 움직여라.");
	creative.toggle();
}

void CreativeScene::switched(bool on) {
	if (!on) {
		_stage.body.flying = false;
		return _stage.toast("크리에이티브 껐다. 다시 평범한 모험가.");
	}
	int kinds = OwnerGifts::give_all(_stage.game.player, _stage.game.data.items);
	_stage.toast(fill(_stage.game.platform.hint("크리에이티브 켜짐! 아이템 %d종 받음. Space 두 번 = 날기, Shift = 아래로",
	                                            "크리에이티브 켜짐! 아이템 %d종 받음. [점프] 두 번 = 날기, [점프] 위 · [아래] 아래"), kinds));
}

void CreativeScene::show_everything() {
	WindowPanel& windows = _stage.hud.windows;
	if (windows.is_open()) return windows.close();
	if (!_stage.game.creative.enabled()) return _stage.toast("크리에이티브(C)를 켜야 볼 수 있는 창이야.");
	windows.open(creative_window(_stage.hud.desk));
}

void CreativeScene::welcome() {
	Game&              game = _stage.game;
	Player&            who  = game.player;
	const std::string& name = who.state.name;
	_keys.reset();
	if (game.creative.is_owner(name)) {
		_keys.emplace();
		for (Key key : {Key::C, Key::V}) _stage.input.answers(*_keys, key);
	}
	game.jail.immune = game.creative.device_allowed();

	if (OwnerGifts::grant_gold(who, game.creative)) _stage.toast("주인장 확인! 돈을 무한으로 채웠다.");
	if (OwnerGifts::grant_kit(who, game.creative, game.data.items)) {
		who.learn_default_skills();
		who.refresh_hp(true);
		_stage.toast(fill("주인장 확인! Lv.%d + 모든 아이템을 받았다. 장비는 전부 +%d.", OwnerGifts::LEVEL, Equipment::OWNER_PLUS));
	}
	if (game.creative.is_owner_here(name) && game.pets.grant_all(who.state))
		_stage.toast(fill("주인장 확인! 펫 %d마리를 전부 Lv.%d로 데리고 다닌다.", Pet::species().size(), Pet::MAX_LEVEL));
}

std::string CreativeScene::mode() const {
	const Creative& creative = _stage.game.creative;
	return creative.enabled() ? fill("크리에이티브 %s", _stage.body.flying ? "(날기)" : "켜짐") : "";
}
