#include "world/people/quest_scene.h"

#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/job_system.h"
#include "rules/quests/quest_log.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/hud/screen_guide.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/combat/popups.h"
#include "world/land/warp_scene.h"
#include "world/people/quest_goal.h"
#include "world/stage.h"
#include "world/village/villagers.h"

#include <utility>

namespace {

constexpr double FIRST_READ = 4;  // s: somebody who tells a secret talks for longer, and the screen has room for only one such text

// Tells the player that a secret, or something they did, has opened a job of which nobody else speaks.
void tell_found_job(const Stage& stage, const Job& job) {
	// Not on a phone, where there is no room for it; the job master says it, too.
	const std::string how = stage.game.platform.mobile ? "" : "\n방법: " + JobSystem::how_to(job, stage.game.platform.played_by());
	stage.sfx.play("unlock");
	stage.toast(fill("숨은 직업 발견! [%s]\n전직소에 가면 고를 수 있어요.\n(조건: %s)%s", job.name, job.condition ? job.condition->desc : "전직소에서 확인", how));
	stage.popups.text(stage.body.world_at() + Popups::OVER_HEAD, job.name, {1, 0.86, 0.25});
}

}  // namespace

QuestScene::QuestScene(Stage& stage) : _stage(stage) {
	_stage.frame.every(*this, 1, [this] { tell_open_jobs(); });
	_stage.game.player.quest_progressed.connect(*this, [this](ActiveQuest) { done(); });
	_stage.game.player.job_unlocked.connect(*this, [this](const Job* job) {
		_stage.frame.after(*this, FIRST_READ, [this, job] {
			if (JobSystem::is_recorded(_stage.character(), job->id)) tell_found_job(_stage, *job);
		});
	});
	_stage.fights.fell.connect(*this, [this] { _fallen = true; });
	_stage.warps.moved.connect(*this, [this] {
		if (!std::exchange(_fallen, false)) return;
		// A player who died and woke up in the village wants to go back at once, unless they are on their way to something else.
		const Destination& chosen = _stage.hud.desk.memory.destination;
		if (!chosen.id.empty() || chosen.peer) return;
		lead_there();
	});
}

void QuestScene::tell_open_jobs() {
	const Player& who = _stage.game.player;
	if (who.state.name.empty() || who.hp <= 0) return;
	if (std::exchange(_told, who.state.save_seed) != who.state.save_seed) _told_jobs.clear();
	Texts fresh;
	for (const JobOption& job : JobSystem::options_for(who, _stage.game.data.jobs, false))
		if (job.available && add_once(_told_jobs, job.id)) fresh.push_back(job.name);
	if (fresh.empty()) return;
	_stage.toast(fill("이제 [%s] 직업을 고를 수 있다! 마을 북쪽 전직 교관에게 가 보자.", join(fresh, ", ")));
	_stage.sfx.play("unlock");
}

void QuestScene::lead_there() {
	if (QuestLog::is_complete(_stage.game.player.active_quest)) return lead_back();  // some are fulfilled before they are taken
	const Destination place = quest_goal(_stage, _stage.game.player.active_quest);
	if (!place.name.empty()) _stage.hud.set_destination(place);
}

void QuestScene::lead_nowhere() { _stage.hud.set_destination({}); }

// The quest's goal is reached. Now the arrow leads back to whoever gave the quest.
void QuestScene::done() {
	const ActiveQuest& quest = _stage.game.player.active_quest;
	const GameData&    data  = _stage.game.data;
	_stage.sfx.play("unlock", -2);
	_stage.hud.show_quest_popup(ScreenGuide::quest_line(quest, data.items.has(quest.target) ? data.items.name_of(quest.target) : data.monsters.name_of(quest.target)));
	lead_back();
}

void QuestScene::lead_back() {
	if (NpcBody* giver = _stage.villagers.find(_stage.game.player.active_quest.giver)) _stage.hud.set_destination({giver->npc_id, giver->npc_name, {giver->home.x, giver->home.z}});
}
