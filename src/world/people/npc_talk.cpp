#include "world/people/npc_talk.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/things.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "world/stage.h"

NpcTalk::NpcTalk(Stage& stage) : _stage(stage) {
	_stage.body.interacted.connect(*this, [this](Node* somebody) { talk_to(somebody->as<NpcBody>()); });
}

static std::optional<Page> window_of(std::string_view service, const std::string& who, const Desk& desk) {
	if (service == "shop") return shop_window(desk);
	if (service == "smith" || service == "tanner" || service == "alchemist") return crafting_window(desk, service, who);
	if (service == "job") return job_master_window(desk);
	if (service == "realty") return realty_window(desk);
	return {};
}

void NpcTalk::talk_to(NpcBody* npc) {
	if (!npc) return;
	// practice task, fallen adventurers
	const std::string& name = _stage.character().name;
	NpcBody::Talk      talk = npc->talk(name.empty() ? "뉴비" : name);
	_stage.toast(talk.line);
	npc->say(talk.line, 5);
	npc->look_at(_stage.body);
	// rumours, wanderers
	std::string service = services_of(_stage.game.data, *npc).front();
	if (service == "quest") return ask_for_quest(*npc);
	const Desk& desk = _stage.hud.desk;
	if (auto page = window_of(service, npc->npc_name, desk)) desk.windows.open(std::move(*page));
}

// Pays for what is done, else gives something to do.
void NpcTalk::ask_for_quest(const NpcBody& npc) {
	Player&      who   = _stage.game.player;
	ActiveQuest& quest = who.active_quest;
	if (quest.type == "collect") QuestLog::sync_collect(quest, who.inventory);
	if (!quest.empty() && QuestLog::resolve_giver(quest.giver) != QuestLog::resolve_giver(npc.npc_id))
		return _stage.toast(fill("%s: 딴 일 하는 중이지? 그거부터 끝내고 오게.", npc.npc_name));
	if (!quest.empty() && !QuestLog::is_complete(quest))
		return _stage.toast(fill("%s: 아직 다 못했잖나. %d/%d.", npc.npc_name, quest.progress, quest.count));
	if (!quest.empty()) {
		if (const QuestDone done = who.turn_in_quest()) _stage.toast(fill("퀘스트 완료! +%d EXP / +%d골드", done.exp, done.gold));
		return;
	}
	const ActiveQuest next = who.take_quest(npc.npc_id);
	if (next.empty()) return _stage.toast(fill("%s: 지금은 부탁할 게 없네.", npc.npc_name));
	const GameData& data   = _stage.game.data;
	const Record*   target = data.items.find(next.target);
	if (!target) target = data.monsters.find(next.target);
	const bool counted = !next.target.empty() && next.count > 0;
	_stage.toast(fill("[퀘스트] %s", next.title) + (counted ? fill(" — %s %d개", target ? target->name : next.target, next.count) : ""));
}

void NpcTalk::point_out(NpcBody* npc) {
	auto write = [](NpcBody* who, std::string_view key) {
		if (LabelNode* name = who ? who->find_as<LabelNode>("Sign") : nullptr) name->text = who->npc_name + std::string(key);
	};
	if (_near.get() != npc) write(_near.get(), "");
	write(npc, _stage.game.platform.hint(" [Enter]", " [말걸기]"));
	_near = npc;
}

std::vector<std::string> NpcTalk::services_of(const GameData& data, const NpcBody& npc) {
	const Npc* record = data.npcs.find(npc.npc_id);
	return record && !record->services.empty() ? record->services : std::vector{npc.role};
}
