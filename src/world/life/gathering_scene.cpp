#include "world/life/gathering_scene.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/life/gathering.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/combat/monsters.h"
#include "world/land/zones.h"
#include "world/life/item_pop.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr double REACH = 3.6;       // m
constexpr double FIGHT = 7;         // m: while a monster that hunts the player is so near, the key doesn't offer to fell trees
constexpr double ROOM_TO_GROW = 1.5;  // m round a felled tree that must be free of people when it grows again
constexpr double LOOK_EVERY = 0.25;  // s

void show(Node& node, bool on) {
	node.visible = on;
	if (auto* body = node.as<StaticBody>()) body->solid(on);
}

}  // namespace

int GatheringScene::nearest() const {
	const auto& all  = _stage.zones.gatherables();
	Vec3        here = _stage.body.world_at();
	int         best = -1;
	double      near = REACH;
	for (size_t i = 0; i < all.size(); i++) {
		if (!all[i].node || (i < _worked.size() && _worked[i].back_at > 0)) continue;
		double away = glm::length(all[i].node->world_at() - here);
		if (away < near) near = away, best = int(i);
	}
	return best;
}

std::optional<UseOffer> GatheringScene::offer() const {
	int found = nearest();
	if (found < 0) return {};
	const Gatherable& one = _stage.zones.gatherables()[size_t(found)];
	return UseOffer{_stage.monsters.hunt(FIGHT) ? "" : one.kind == "ore" ? "광석 캐기" : "나무 베기", one.node->world_at() + Vec3{0, one.kind == "ore" ? 1.9 : 2.2, 0}};
}

void GatheringScene::act() {
	int found = nearest();
	if (found < 0) return;
	_worked.resize(_stage.zones.gatherables().size());
	const Gatherable&         one    = _stage.zones.gatherables()[size_t(found)];
	Worked&                   worked = _worked[size_t(found)];
	const Gathering::Source*  source = Gathering::source(one.kind);
	if (std::string why = Gathering::blocked_reason(source, _stage.game.player.weapon_shape()); !why.empty()) return _stage.toast(why);

	int need = Gathering::hits_needed(*source, Gathering::tier_of(one.zone));
	_stage.body.face_point(one.node->world_at(), 0.8);
	_stage.body.attacks.swing();
	_stage.sfx.play("hit");
	if (++worked.hits < need) return _stage.toast(Gathering::swing_text(*source, worked.hits, need));
	take(one, worked);
}

void GatheringScene::take(const Gatherable& one, Worked& worked) {
	Player&                  who    = _stage.game.player;
	const Gathering::Source& source = *Gathering::source(one.kind);
	int                      tier   = Gathering::tier_of(one.zone);
	Vec3                     at     = one.node->world_at();
	worked = {0, _clock + source.respawn};
	show(*one.node, false);

	// What is found depends on the place and on how often the character has gathered: the same on every machine.
	std::string seed = fill("%s|%s|%d|%d|%d", one.kind, one.zone, int64_t(at.x * 10), int64_t(at.z * 10), who.state.stat("gathered"));
	Counts      named;
	std::string first;
	for (auto& [id, count] : Gathering::roll(source, tier, seed)) {
		if (!_stage.game.data.items.has(id)) continue;
		who.add_item(id, count);
		named[_stage.game.data.items.name_of(id)] = count;
		if (first.empty()) first = id;
	}
	who.bump("gathered");
	who.bump("gathered_" + one.kind);
	_stage.sfx.play("coin");
	_stage.hud.toast(fill("%s  (+경험치 %d)", Gathering::done_text(source, named), Gathering::exp_of(source, tier)), first);
	pop_item(_stage, at, first);
	who.gain_exp(Gathering::exp_of(source, tier));
}

void GatheringScene::tick(double dt) {
	_clock += dt;
	_wait -= dt;
	if (_wait > 0) return;
	_wait = LOOK_EVERY;
	come_back();
}

// Nothing grows back while somebody stands in its place.
void GatheringScene::come_back() {
	const auto& all = _stage.zones.gatherables();
	for (size_t i = 0; i < _worked.size(); i++) {
		if (_worked[i].back_at <= 0 || _clock < _worked[i].back_at || !all[i].node) continue;
		Vec3 at    = all[i].node->world_at();
		auto there = [&](const Node* node) { return flat_distance(node->world_at(), at) < ROOM_TO_GROW; };
		auto monsters = _stage.scene.group("monster");
		if (there(&_stage.body) || std::any_of(monsters.begin(), monsters.end(), there)) continue;
		_worked[i].back_at = 0;
		show(*all[i].node, true);
	}
}
