#include "world/title_scene.h"

#include "core/text.h"
#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "world/character_session.h"
#include "world/life/daily_scene.h"
#include "world/stage.h"

void TitleScene::boot(std::string what, double done) {
	if (!_loading) _loading = std::make_unique<LoadingScreen>(_stage.ui);
	_loading->set_step(what, done);
}

void TitleScene::open() {
	_loading.reset();
	_stage.game.platform.asked ? open_title() : ask_mode();
}

void TitleScene::tick(double seconds) {
	if (_title) _title->tick(seconds);
}

void TitleScene::ask_mode() {
	_mode = std::make_unique<ModeSelect>(_stage.ui, _stage.game.platform);
	_mode->chosen.connect(*this, [this](bool) {
		_mode.reset();
		open_title();
	});
}

void TitleScene::open_title() {
	_title = std::make_unique<TitleScreen>(_stage.ui, _stage.game, _stage.net, _stage.servers);
	_title->continue_game.connect(*this, [this](std::string slot) { play_on(slot); });
	_title->start_new.connect(*this, [this] { begin_new(); });
	_title->net_started.connect(*this, [this](std::string news) { _stage.toast(news); });
	_title->slot_deleted.connect(*this, [this](std::string who) { _stage.toast(fill("%s 캐릭터를 지웠다.", who)); });
	_title->tick(0);  // opens a friend's link even when the player has chosen a character while the world was still loading
}

// The title screen is removed first: whatever comes next may need the mouse, or may be another title screen.
void TitleScene::play_on(const std::string& slot) {
	_title.reset();
	if (!_stage.session.load(slot)) return open_title();
	_stage.game.platform.capture_mouse();
	_daily.offer_wheel();
}

void TitleScene::begin_new() {
	_title.reset();
	if (!_stage.session.start_new()) return open_title();
	_tutorial.start();
}
