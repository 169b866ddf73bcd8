#include "world/people/npc_talk.h"

#include "actors/player/player_body.h"
#include "engine/scene/things.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "world/stage.h"

NpcTalk::NpcTalk(Stage& stage) : _stage(stage) {
	_stage.body.interacted.connect(*this, [this](Node* somebody) { talk_to(somebody->as<NpcBody>()); });
}

void NpcTalk::talk_to(NpcBody* npc) {
	if (!npc) return;
	// practice task, fallen adventurers
	const std::string& name = _stage.character().name;
	NpcBody::Talk      talk = npc->talk(name.empty() ? "뉴비" : name);
	_stage.toast(talk.line);
	npc->say(talk.line, 5);
	npc->look_at(_stage.body);
	// rumours, wanderers, services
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
