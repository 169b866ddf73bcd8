#include "world/people/tutorial_scene.h"

#include "core/text.h"
#include "engine/input/input.h"
#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/player/tutorial.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"
#include "world/character_session.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"
#include "world/village/village.h"

void TutorialScene::start() {
	Game& game = _stage.game;
	_stage.warps.go(Village::REVIVE_POINT, Village::REVIVE_FACING);
	game.tutorial.reset();
	_view = std::make_unique<TutorialView>(_stage.ui, game.platform);
	_view->name_confirmed.connect(*this, [this](std::string text) { name_given(text); });
	_view->controls_done.connect(*this, [this] { controls_read(); });
	bool pad = !_stage.input.pads.empty();  // it can't write, but it can nod
	_view->show_name_step(pad ? NameRegistry::suggest("", game.names.names()) : "");
}

void TutorialScene::name_given(const std::string& text) {
	Game& game   = _stage.game;
	auto  answer = game.tutorial.submit_name(text, game.names);
	if (!answer) return _view->show_name_error(answer.reason, NameRegistry::suggest(text, game.names.names()));
	// The name comes with the club: until then nothing is saved, so nobody comes back without the first errand.
	auto lines = Tutorial::controls_for(game.platform.mobile);
	_view->show_controls({lines.begin(), lines.end()});
}

void TutorialScene::controls_read() {
	Tutorial& tutorial = _stage.game.tutorial;
	if (tutorial.step() != Tutorial::Step::Controls) return;
	tutorial.ack_controls();
	_view->hide_panel();
	_stage.game.platform.capture_mouse();
	while (tutorial.is_active()) tutorial.next_line();  // until the village chief walks up and speaks them
	finish();
}

void TutorialScene::finish() {
	Game&       game  = _stage.game;
	ActiveQuest quest = game.tutorial.grant_rewards(game.player);
	std::string goal  = game.data.items.has(quest.target) ? game.data.items.name_of(quest.target) : game.data.monsters.name_of(quest.target);
	_stage.toast(quest.empty() ? std::string("나무 몽둥이를 받았다.")
	                           : fill("나무 몽둥이를 받았다. [퀘스트] %s — %s %d개", quest.title, goal, quest.count));
	// practice
	_stage.session.save(CharacterSession::Quiet);
	_view.reset();
}
