#include "world/people/npc_services.h"

#include "actors/people/npc_body.h"
#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/people/steal.h"
#include "rules/player/player.h"
#include "rules/quests/quest_talk.h"
#include "screens/hud/hud.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/windows.h"
#include "sound/sfx.h"
#include "world/dungeon/tower_scene.h"
#include "world/people/quest_scene.h"
#include "world/stage.h"

#include <algorithm>

namespace {

struct Trade {
	std::string_view service;
	bool             asks_too;  // players who come for this trade also hear about quests
	Page (*window)(Stage&, const TowerScene&, const NpcBody&);
};
const Trade TRADES[] = {
	{"shop", true, [](Stage& stage, const TowerScene&, const NpcBody&) { return shop_window(stage.hud.desk); }},
	{"smith", true, [](Stage& stage, const TowerScene&, const NpcBody& npc) { return crafting_window(stage.hud.desk, "smith", npc.npc_name); }},
	{"tanner", true, [](Stage& stage, const TowerScene&, const NpcBody& npc) { return crafting_window(stage.hud.desk, "tanner", npc.npc_name); }},
	{"alchemist", true, [](Stage& stage, const TowerScene&, const NpcBody& npc) { return crafting_window(stage.hud.desk, "alchemist", npc.npc_name); }},
	{"job", true, [](Stage& stage, const TowerScene&, const NpcBody&) { return job_master_window(stage.hud.desk); }},
	{"realty", true, [](Stage& stage, const TowerScene&, const NpcBody&) { return realty_window(stage.hud.desk); }},
	{"board", false, [](Stage& stage, const TowerScene&, const NpcBody&) { return board_window(stage.hud.desk); }},
	{"steal", false, [](Stage& stage, const TowerScene&, const NpcBody& npc) { return steal_window(stage.hud.desk, npc.npc_id, npc.npc_name); }},
	{"tower", false, [](Stage& stage, const TowerScene& tower, const NpcBody&) { return tower_window(stage.hud.desk, tower.may_enter()); }},
};

const Trade* trade(std::string_view service) {
	for (const Trade& row : TRADES)
		if (row.service == service) return &row;
	return nullptr;
}

// The chief doesn't thank, he grumbles.
constexpr const char* GRUMBLES[] = {
	"흠, 늦었구먼. 세어 보니 맞긴 하네. 받게.",
	"허허, 진짜로 해 왔구먼. 농담이었는데.",
	"수고했네. 칭찬은 여기까지일세.",
	"잘했네. 다음 일은 벌써 적어 뒀네.",
};

}  // namespace

// What this villager offers; `behind`: the player stands behind their back, and could pick their pocket. With one trade
// beside the quests nothing has to be chosen: the trade's window opens, and quests are talked about before that anyway.
// Services that the game doesn't know are left out.
std::vector<std::string> NpcServices::services_of(const NpcBody& npc, bool behind) const {
	const Npc* record = _stage.game.data.npcs.find(npc.npc_id);
	std::vector<std::string> services = record && !record->services.empty() ? record->services : std::vector{npc.role};
	if (behind) services.push_back("steal");
	std::erase_if(services, [](auto& service) { return service != "quest" && !trade(service); });
	if (services.size() == 2 && !behind) std::erase(services, "quest");
	return services;
}

void NpcServices::offer(NpcBody& npc, bool behind) {
	const std::vector<std::string> services = services_of(npc, behind);
	if (services.size() == 1) return run(services.front(), npc);
	quests(npc, true);
	if (services.empty()) return;
	_stage.hud.windows.open(services_window(_stage.hud.desk, npc.npc_name, services, [this, npc = Handle<NpcBody>(npc)](const std::string& service) {
		if (npc) run(service, *npc);
	}));
}

void NpcServices::run(const std::string& service, NpcBody& npc) {
	const Trade* row = trade(service);
	if (!row) return quests(npc);
	if (service == "steal")
		if (const Result may = Steal::can_today(_stage.character(), npc.npc_id, npc.npc_name); !may) return _stage.toast(may.reason);
	_stage.hud.windows.open(row->window(_stage, _tower, npc));
	if (row->asks_too) quests(npc, true);
}

void NpcServices::quests(NpcBody& npc, bool quiet) {
	const QuestTalk talk = QuestTalk::with(_stage.game.player, _stage.game.data, npc.npc_id, npc.npc_name, quiet);
	if (talk.what == QuestTalk::Taken) _quests.lead_there();
	if (talk.what == QuestTalk::Paid) {
		_quests.lead_nowhere();
		_stage.sfx.play("levelup");
		const size_t done = size_t(_stage.character().stat("quests_done"));
		npc.say(npc.npc_id == "village_chief" ? GRUMBLES[done % std::size(GRUMBLES)] : std::string(npc.persona.thanks(done)), 5);
	}
	if (!talk.said.empty()) {
		npc.say(talk.said, 7);
		_stage.hud.show_quest_popup("");  // a quest that is fulfilled before it is taken would tell so right over these words
	}
	for (const std::string& line : talk.toasts) _stage.toast(line);
}
