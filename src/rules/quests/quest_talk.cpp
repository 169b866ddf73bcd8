#include "rules/quests/quest_talk.h"

#include "rules/content/game_data.h"
#include "rules/player/player.h"

namespace {

std::string goal_text(const Quest& quest, const GameData& data) {
	if (quest.target.empty() || quest.count <= 0) return "";
	return data.items.has(quest.target) ? fill(" — %s %d개", data.items.name_of(quest.target), quest.count)
	                                    : fill(" — %s %d마리", data.monsters.name_of(quest.target), quest.count);
}

// An errand that can be repeated is written in the chief's words. When somebody else gives it, they leave those out.
std::string words_of(const ActiveQuest& quest, const std::string& giver) { return quest.repeatable && giver != "village_chief" ? "" : quest.dialogue; }

// A second or third job may take hours. Until then others may tell their stories, and the chief asks again afterwards.
bool gives_way(const ActiveQuest& quest, const ActiveQuest& to) {
	return quest.type == "job_advance" && quest.tier > 1 && !QuestLog::is_complete(quest) && !to.empty() && !to.repeatable;
}

}  // namespace

QuestTalk QuestTalk::with(Player& who, const GameData& data, const std::string& giver, const std::string& name, bool quiet) {
	ActiveQuest& quest = who.active_quest;
	QuestTalk    talk;
	QuestLog::sync_collect(quest, who.inventory);
	const bool erased = !quest.repeatable && !data.quests.has(quest.id);  // in the workshop, perhaps because it was too hard
	if (!quest.empty() && !QuestLog::is_complete(quest) && (erased || !QuestLog::is_possible(quest, who.state, data))) {
		talk.toasts.push_back(fill("[%s] 부탁은 없던 일이 됐다.", quest.title));
		quest = {};
	}

	const bool gone = !data.npcs.has(quest.giver);  // the workshop has deleted who gave it: now anybody pays for it
	bool elsewhere = !quest.empty() && !gone && QuestLog::resolve_giver(quest.giver) != QuestLog::resolve_giver(giver);
	if ((elsewhere || gone) && !quiet && gives_way(quest, QuestLog::offer(who.state, data, giver))) {  // who only buys a potion keeps the way to the job
		quest     = {};
		elsewhere = false;
	}

	if (elsewhere) {
		if (!quiet) talk.toasts.push_back(fill("%s: 딴 일 하는 중이지? 그거부터 끝내고 오게.", name));
		talk.what = Busy;
	} else if (QuestLog::is_complete(quest)) {
		const QuestDone done = who.turn_in_quest();
		talk.toasts.push_back(done ? fill("퀘스트 완료! +%d EXP / +%d골드", done.exp, done.gold) : done.reason);
		talk.what = done ? Paid : NotYet;
	} else if (!quest.empty()) {
		talk.toasts.push_back(fill("%s: 아직 다 못했잖나. %d/%d.", name, quest.progress, quest.count));
		talk.what = NotYet;
	} else if (who.take_quest(giver).empty()) {
		if (!quiet) talk.toasts.push_back(fill("%s: 지금은 부탁할 게 없네.", name));
	} else {
		talk.what = Taken;
		talk.said = words_of(quest, giver);
		const std::string words = talk.said.empty() ? "" : fill("%s: %s\n", name, talk.said);
		talk.toasts.push_back(fill("%s[퀘스트] %s%s", words, quest.title.empty() ? "?" : quest.title, goal_text(quest, data)));
	}
	return talk;
}
