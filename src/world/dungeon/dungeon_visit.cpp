#include "world/dungeon/dungeon_visit.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

namespace {

std::string passed(const GameData& data, const std::string& trial) {
	for (const Job* job : data.jobs.by_id())
		if (job->condition && job->condition->type == "trial" && job->condition->id == trial) return fill("[%s] 시험 합격!", job->name.empty() ? job->id : job->name);
	return "시험 합격!";
}

}  // namespace

DungeonVisit::DungeonVisit(Stage& stage) : _stage(stage) {
	_stage.fights.fell.connect(*this, [this] { leave(); });
	_stage.game.player.replaced.connect(*this, [this] { _dungeon.clear(); });  // the trials' record belongs to the character before
	_stage.body.attack_swung.connect(*this, [this](bool hit) {
		if (!under_way()) return;
		if (hit || _stage.monsters.threaten(SWING_WATCH)) RunTracker::swing(_stage.character(), hit);
	});
}

void DungeonVisit::enter(const std::string& dungeon) {
	if (in(dungeon)) return;
	_dungeon = dungeon;
	RunTracker::begin(_stage.character(), dungeon, _stage.clock());
}

void DungeonVisit::leave() {
	if (!under_way()) return;
	_dungeon.clear();
	RunTracker::abandon(_stage.character());
}

void DungeonVisit::tick() { RunTracker::tick(_stage.character(), _stage.clock()); }

void DungeonVisit::pay_trials() {
	CharacterState& who = _stage.character();
	if (!who.run || !who.run->boss) return;
	Texts lines;
	for (auto& trial : RunTracker::earned(who))
		if (RunTracker::grant(who, trial)) lines.push_back(passed(_stage.game.data, trial));
	if (lines.empty()) return;
	_stage.sfx.play("levelup");
	_stage.toast(join(lines, "\n") + "\n전직소에 가면 고를 수 있어요!");
	_stage.game.player.check_job_unlocks();
}
