#include "world/people/tutorial_scene.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "engine/ui/ui.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"
#include "world/character_session.h"
#include "world/land/warp_scene.h"
#include "world/people/practice.h"
#include "world/people/quest_scene.h"
#include "world/social/creative_scene.h"
#include "world/stage.h"
#include "world/village/village.h"

namespace {
constexpr double LAST_LINE = 4;  // s that the last line stays
}

TutorialScene::TutorialScene(Stage& stage, Practice& practice, QuestScene& quests, CreativeScene& creative)
	: _stage(stage), _practice(practice), _quests(quests), _creative(creative) {
	_stage.game.player.replaced.connect(*this, [this] {
		_view.reset();
		_chief.end();
	});
	// The club and the first quest come with the chief's last line. A quiet save before that is put off. A save that can't
	// wait gives both at once: else a player who comes back later would never get them.
	_stage.session.saving.connect(*this, [this](Saving& save) {
		if (!holds()) return;
		if (save.quiet) save.put_off = true;
		else give();
	});
}

void TutorialScene::start() {
	Game& game = _stage.game;
	_stage.warps.meet(Village::REVIVE_POINT, Village::REVIVE_FACING);
	game.tutorial.reset();
	_given = _met = false;
	_view  = std::make_unique<TutorialView>(_stage.ui, game.platform);
	_view->name_confirmed.connect(*this, [this](std::string text) { name_given(text); });
	_view->controls_done.connect(*this, [this] { controls_read(); });
	_view->line_requested.connect(*this, [this] { next_line(); });
	bool pad = !_stage.input.pads.empty();  // a gamepad can't type well, so its player gets a name suggested
	_view->show_name_step(pad ? NameRegistry::suggest("", game.names.names()) : "");
	_chief.come([this] {  // he comes while the player writes their name
		_met = true;
		speak_first();
	});
}

void TutorialScene::name_given(const std::string& text) {
	Game& game   = _stage.game;
	auto  answer = game.tutorial.submit_name(text, game.names);
	if (!answer) return _view->show_name_error(answer.reason, NameRegistry::suggest(text, game.names.names()));
	_stage.character().name = answer.name;
	_creative.welcome();
	_view->show_controls(Tutorial::controls_for(game.platform.played_by()));
}

void TutorialScene::controls_read() {
	Tutorial& tutorial = _stage.game.tutorial;
	if (tutorial.step() != Tutorial::Step::Controls) return;
	tutorial.ack_controls();
	_view->hide_panel();
	_stage.game.platform.capture_mouse();
	speak_first();
}

void TutorialScene::speak_first() {
	if (_met && _stage.game.tutorial.step() == Tutorial::Step::Chief) next_line();
}

void TutorialScene::next_line() {
	Tutorial& tutorial = _stage.game.tutorial;
	if (tutorial.step() == Tutorial::Step::Done) return _view->hide_dialog();  // the last line is read
	Tutorial::Line line = tutorial.next_line();
	_view->show_line(line.text);
	if (line.last) finish();
}

void TutorialScene::give() {
	if (std::exchange(_given, true)) return;
	Game&       game  = _stage.game;
	ActiveQuest quest = game.tutorial.grant_rewards(game.player);
	std::string goal  = game.data.items.has(quest.target) ? game.data.items.name_of(quest.target) : game.data.monsters.name_of(quest.target);
	_stage.toast(quest.empty() ? std::string("나무 몽둥이를 받았다.")
	                           : fill("나무 몽둥이를 받았다. [퀘스트] %s — %s %d개", quest.title, goal, quest.count));
	_stage.toast(_stage.game.platform.hint("몽둥이는 가방에 있다. I를 눌러 손에 들자!", "몽둥이는 가방에 있다. [가방]을 눌러 손에 들자!"));
}

void TutorialScene::finish() {
	give();
	_quests.lead_there();
	_practice.start();
	_stage.session.save(CharacterSession::Quiet);
	_chief.leave();
	_stage.frame.after(*this, LAST_LINE, [this] {
		if (_given) _view.reset();
	});
}
