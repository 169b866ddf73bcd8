#include "world/people/practice.h"

#include "actors/player/player_body.h"
#include "engine/input/input.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

static constexpr double HUNTED = 10;  // m

Practice::Practice(Stage& stage) : _stage(stage) {
	Tutorial& tutorial = _stage.game.tutorial;
	tutorial.practice_done.connect(*this, [this](std::string_view) {
		_stage.sfx.play("levelup");
		show();
	});
	tutorial.practice_finished.connect(*this, [this] {
		_over_at = _stage.body.now();
		show();
		const bool there = _stage.surroundings.warp_point == "rabbit_meadow";
		_stage.toast(there ? "연습 끝! 이제 진짜 모험이다." : "연습 끝! 이제 진짜 모험이다. 토끼 사냥터로 가 보자.");
		_stage.session.save(CharacterSession::Quiet);
	});
	_stage.hud.windows.toggled.connect(*this, [this](bool open) {
		if (open) _stage.game.tutorial.mark("bag");
	});
	_stage.game.player.replaced.connect(*this, [this] {
		_stage.game.tutorial.reset();
		show();
	});
}

void Practice::start() {
	_stage.game.tutorial.start_practice();
	_stage.game.tutorial.mark("talk");  // with the chief, just now
	show();
}

void Practice::show() {
	_told_to    = _stage.game.platform.played_by();
	Texts lines = _stage.game.tutorial.practice_lines(_told_to);
	if (_told_to == PlayedBy::Fingers) {  // stick and buttons leave room for one task at a time; after the last there is none
		std::erase_if(lines, [](auto& line) { return line.starts_with("  ● "); });
		lines.resize(std::min<size_t>(lines.size(), 2));
	}
	_stage.hud.set_mission(lines);
}

void Practice::tick() {
	Tutorial&         tutorial = _stage.game.tutorial;
	const PlayerBody& body     = _stage.body;
	if (!tutorial.practicing() || body.input_locked) return;
	if (_told_to != _stage.game.platform.played_by()) show();
	if (_stage.monsters.hunt(HUNTED)) _stage.hud.note_combat();  // the list would lie over them
	if (body.ground_speed() > 1) tutorial.mark("move");
	if (!body.on_floor() && body.velocity.y > 0.5) tutorial.mark("jump");
	if (_stage.input.fresh(Action::Attack)) tutorial.mark("attack");
}

// The last task may be a blow. The task is done when the swing begins, so the blow must be forgiven a little longer.
bool Practice::forgives() const { return _stage.game.tutorial.practicing() || _stage.body.now() - _over_at < 1.5; }
