#include "world/people/npc_services.h"

#include "actors/people/npc_body.h"
#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/quest_talk.h"
#include "sound/sfx.h"
#include "world/dungeon/tower_scene.h"
#include "world/stage.h"

namespace {

// The chief doesn't thank, he grumbles.
constexpr const char* GRUMBLES[] = {
	"흠, 늦었구먼. 세어 보니 맞긴 하네. 받게.",
	"허허, 진짜로 해 왔구먼. 농담이었는데.",
	"수고했네. 칭찬은 여기까지일세.",
	"잘했네. 다음 일은 벌써 적어 뒀네.",
};

}  // namespace

NpcServices::NpcServices(Stage& stage, TowerScene& tower) : _stage(stage), _tower(tower) {}

std::vector<std::string> NpcServices::services_of(const NpcBody& npc) const {
	const Npc* record = _stage.game.data.npcs.find(npc.npc_id);
	return record && !record->services.empty() ? record->services : std::vector{npc.role};
}

void NpcServices::offer(NpcBody& npc, bool) {
	std::vector<std::string> services = services_of(npc);
	const bool asked = holds(services, "quest");
	if (services.size() == 2) std::erase(services, "quest");
	for (const std::string& service : services)
		if (service == "quest") return quests(npc);
		else if (service == "tower") return _tower.offer();
	quests(npc, !asked);
}

void NpcServices::quests(NpcBody& npc, bool quiet) {
	const QuestTalk talk = QuestTalk::with(_stage.game.player, _stage.game.data, npc.npc_id, npc.npc_name, quiet);
	if (talk.what == QuestTalk::Paid) {
		_stage.sfx.play("levelup");
		const size_t done = size_t(_stage.character().stat("quests_done"));
		npc.say(npc.npc_id == "village_chief" ? GRUMBLES[done % std::size(GRUMBLES)] : std::string(npc.persona.thanks()), 5);
	}
	if (!talk.said.empty()) npc.say(talk.said, 7);
	for (const std::string& line : talk.toasts) _stage.toast(line);
}
