#include "world/editor_scene.h"

#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "world/stage.h"

EditorScene::EditorScene(Stage& stage) : _editor(stage.ui, stage.frame, stage.game.data, stage.game.platform) {
	stage.input.answers(*this, Key::F1);
	stage.input.listen(*this, [this, &stage](const Event& event) {
		if (!event.tapped(Key::F1) || !event.ctrl || !stage.hud.hands_free()) return false;
		_editor.open();
		return true;
	});
	stage.wishes.setting_picked.connect(*this, [this](Setting setting) {
		if (setting == Setting::Editor) _editor.toggle();
	});
	stage.game.data.data_changed.connect(*this, [&stage](const std::string& kind) {
		if (kind == kind_key(Kind::Quests)) stage.game.player.renew_quest();
		stage.game.player.refresh_hp();
	});
}
