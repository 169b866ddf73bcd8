#include "world/life/daily_scene.h"

#include "core/random.h"
#include "engine/frame/frame.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/life/attendance.h"
#include "rules/life/daily_tasks.h"
#include "rules/life/roulette.h"
#include "rules/monsters/loot.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/sky/day_number.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/land/warp_scene.h"
#include "world/social/prompt.h"
#include "world/stage.h"

static constexpr double TASKS_EVERY = 0.4, CARD_AFTER = 0.8, WHEEL_AFTER = 1.2;  // s

DailyScene::DailyScene(Stage& stage) : _stage(stage) {
	_stage.fights.slain.connect(*this, [this](MonsterBody&) { settle_tasks(); });
	_stage.frame.every(*this, TASKS_EVERY, [this] { settle_tasks(); });
	_stage.session.arrived.connect(*this, [this] { check_in(); });
	_stage.wishes.stamp_requested.connect(*this, [this] { check_in(); });
	_stage.wishes.roulette_spin_requested.connect(*this, [this] { spin(); });
}

void DailyScene::settle_tasks() {
	Player& who = _stage.game.player;
	if (who.state.name.empty()) return;  // no character is being played yet
	for (const DailyTasks::Task& task : DailyTasks::settle(who, DayNumber::today(_stage.game.clock, who.state.tasks.day))) {
		_stage.toast(fill("오늘의 할 일 끝! +%d골드  +%d EXP", task.reward_gold, task.reward_exp));
		_stage.sfx.play("unlock");
		who.gain_exp(task.reward_exp);
	}
	if (const DailyTasks::Box box = DailyTasks::open_box(who); box.stones > 0) {
		_stage.toast(fill("주간 보물상자! +%d골드  강화석 %d개", box.gold, box.stones));
		_stage.sfx.play("levelup");
	}
}

// Runs when a saved character is loaded, or when the player stamps the card by hand.
void DailyScene::check_in() {
	Player& who = _stage.game.player;
	const Attendance::CheckIn done = Attendance::check_in(who, Attendance::today(_stage.game.clock, who.state));
	if (!done.ok) return;
	_stage.sfx.play("unlock");
	for (const std::string& line : done.lines) _stage.toast(line);
	if (done.full) _stage.game.gossip.record("attend_full", {"", "", who.state.attend.cycles});
	for (int mark : done.marks) _stage.game.gossip.record("attend_streak", {"", "", mark});
	if (done.full || !done.marks.empty())
		_stage.frame.after(*this, CARD_AFTER, [this] {
			if (!_stage.hud.windows.is_open()) _stage.hud.windows.open(attendance_window(_stage.hud.desk));
		});
	_stage.session.save(CharacterSession::Quiet);  // saved at once, so that the stamp and its reward can't be separated
}

void DailyScene::offer_wheel() {
	_stage.frame.after(*this, WHEEL_AFTER, [this] {
		if (_stage.warps.veiled()) return offer_wheel();  // the monsters round the player may still be on their way
		const CharacterState& who = _stage.character();
		const bool busy = !_stage.hud.hands_free() || _stage.prompt.open() || !_stage.surroundings.no_warp.empty();  // in a fight, in the tower, in jail
		if (!busy && Roulette::can_free(who, Roulette::today(_stage.game.clock, who))) _stage.hud.windows.open(roulette_window(_stage.hud.desk));
	});
}

// The prize is paid at once, together with the price: so no save can contain only one of them. The player is told when the
// wheel stands still.
void DailyScene::spin() {
	Player& who = _stage.game.player;
	const Roulette::Spin spin = Roulette::spin(who, Roulette::today(_stage.game.clock, who.state), Random(unpredictable_seed()).real());
	if (!spin) return _stage.toast(spin.reason);
	Loot::grant(who, spin.prize);
	who.bump("roulette_spins");
	if (spin.prize.gold < spin.cost) _stage.game.gossip.record("lost_gold", {"", "", spin.cost - spin.prize.gold});
	who.gain_exp(spin.prize.exp);
	const std::string won   = Roulette::prize_text(spin.prize, _stage.game.data.items);
	const double      turns = _stage.hud.turn_wheel(spin.index, won);
	_stage.frame.after_real(*this, turns, [this, won, blank = Roulette::slots()[size_t(spin.index)].blank()] {
		_stage.sfx.play(blank ? "hurt" : "unlock");
		_stage.toast(fill("룰렛! %s", won));
	});
}
