#include "world/people/npc_talk.h"

void NpcTalk::talk_to(NpcBody* npc) {
	if (!npc) return;
	// practice task, fallen adventurers
	const std::string& name = _stage.character().name;
	NpcBody::Talk      talk = npc->talk(name.empty() ? "뉴비" : name);
	_stage.toast(talk.line);
	npc->say(talk.line, 5);
	if (_stage.avatar) npc->look_at(*_stage.avatar);
	// rumours, wanderers, services
}

std::vector<std::string> NpcTalk::services_of(const GameData& data, const NpcBody& npc) {
	const Npc* record = data.npcs.find(npc.npc_id);
	return record && !record->services.empty() ? record->services : std::vector{npc.role};
}
