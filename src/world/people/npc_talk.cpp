#include "world/people/npc_talk.h"

#include "actors/player/player_body.h"
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "rules/combat/combat.h"
#include "rules/game.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "rules/settings/platform.h"
#include "world/people/fallen.h"
#include "world/people/npc_services.h"
#include "world/people/wanderer_scene.h"
#include "world/stage.h"
#include "world/use_key.h"

namespace {

constexpr double GOSSIP_RANGE = 18;   // m: gossip that is farther away from the player can't be heard
constexpr double PAIR_RANGE   = 6.5;  // m between the villager who talks and the one who listens

}  // namespace

NpcTalk::NpcTalk(Stage& stage, NpcServices& services, Fallen& fallen, WandererScene& wanderers)
	: _stage(stage), _services(services), _fallen(fallen), _wanderers(wanderers) {
	_stage.body.interacted.connect(*this, [this](Node* somebody) { talk_to(somebody->as<NpcBody>()); });
	_stage.game.gossip.title_earned.connect(*this, [this](std::string title) {
		_stage.toast(fill("새 칭호를 얻었다 — 《%s》%s", title, _stage.input.answered(Key::X) ? _stage.game.platform.hint(" (도감 X → 칭호)", " (도감 → 칭호)") : ""));
	});
	_stage.game.player.leveled_up.connect(*this, [this](int, int level) {
		if (level % 5 == 0) _stage.game.gossip.record("level_up", {"", "", level});
	});
}

void NpcTalk::talk_to(NpcBody* npc) {
	if (!npc) return;
	_stage.game.tutorial.mark("talk");
	// checked first, because talking makes the villager turn round
	const bool behind = !_stage.game.tutorial.practicing() && Combat::is_backstab(forward_minus_z(npc->turn().y), _stage.body.world_at() - npc->world_at());
	if (npc->role == "fallen") return _fallen.talk_to(*npc);

	const std::string& name = _stage.character().name;
	const std::string  greeting = npc->greet(name.empty() ? "뉴비" : name);
	_stage.toast(greeting);
	if (!tell_rumour(*npc, 5)) npc->say(greeting, 5);
	npc->look_at(_stage.body);
	if (npc->role == "wander") _wanderers.talk_to(*npc);
	else _services.offer(*npc, behind);
}

bool NpcTalk::tell_rumour(NpcBody& npc, double seconds) {
	const Rumour* rumour = _stage.game.gossip.pick(npc.npc_id);
	if (!rumour) return false;
	const std::string line = _stage.game.gossip.line(*rumour, npc.npc_id);
	for (Node* node : _stage.scene.group("npc"))
		if (auto* other = node->as<NpcBody>(); other && other != &npc && other->saying() == line) return false;  // two villagers must not say the same sentence at the same time
	npc.say(line, seconds);
	return true;
}

void NpcTalk::gossip(double dt) {
	if ((_gossip_wait -= dt) > 0) return;
	_gossip_wait = GOSSIP_EVERY;
	Gossip& gossip = _stage.game.gossip;
	gossip.prune();
	if (_stage.character().rumors.empty()) return;

	std::vector<NpcBody*> near;
	for (Node* node : _stage.scene.group("npc"))
		if (auto* npc = node->as<NpcBody>(); npc && npc->role != "fallen" && glm::distance(npc->world_at(), _stage.body.world_at()) < GOSSIP_RANGE) near.push_back(npc);
	for (NpcBody* teller : near)
		for (NpcBody* listener : near) {
			if (teller == listener || teller->talking() || listener->talking() || glm::distance(teller->world_at(), listener->world_at()) > PAIR_RANGE) continue;
			const std::string answer = Gossip::reply(*gossip.pick(teller->npc_id), listener->npc_id);
			if (!tell_rumour(*teller, 5)) continue;
			teller->look_at(*listener);
			listener->look_at(*teller);
			_stage.frame.after(*listener, 2.2, [listener, answer] { listener->say(answer, 3); });
			return;
		}
}

void NpcTalk::point_out(NpcBody* npc) {
	auto write = [](NpcBody* who, std::string_view key) {
		if (LabelNode* sign = who ? who->find_as<LabelNode>("Sign") : nullptr) sign->text = who->label + std::string(key);
	};
	if (_near.get() != npc) write(_near.get(), "");
	write(npc, use_key_name(_stage));
	_near = npc;
}
