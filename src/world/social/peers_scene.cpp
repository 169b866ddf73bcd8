#include "world/social/peers_scene.h"

#include "actors/effects/effects.h"
#include "actors/people/pet_follower.h"
#include "actors/people/remote_player.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/combat/ultimate.h"
#include "rules/feel/skill_impact.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/social/chat.h"
#include "sound/sfx.h"
#include "world/avatar.h"
#include "world/home/plots.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"
#include "world/village/signs.h"

#include <algorithm>

namespace {

constexpr double LOOKS_EVERY  = 0.05;  // s that must pass between two players who get a body or new clothes, so that no frame is long
constexpr double HOUSES_EVERY = 0.3;   // s between two lands that are built anew
constexpr double CHEERS_EVERY = 1;     // s between two sounds for somebody who comes
constexpr double BUBBLE_TIME  = 4;     // s
constexpr double WATCHED      = 60;    // m: what other players do farther away isn't shown
constexpr double HUSHED = -6, FADING = -0.4;  // another player's blow is 6 dB quieter than one's own, and gets quieter by 0.4 dB with each m

template <class T>
void add_once(std::deque<T>& queue, const T& what) {
	if (std::find(queue.begin(), queue.end(), what) == queue.end()) queue.push_back(what);
}

std::string tag_of(const Peer& who) {
	std::string tag = fill("%s  Lv.%d", who.name, who.score.level);
	if (!who.guild.empty()) tag = fill("[%s] %s", who.guild, tag);
	return who.title.empty() ? tag : fill("《%s》\n%s", who.title, tag);
}

}  // namespace

PeersScene::PeersScene(Stage& stage, Plots& plots) : _stage(stage), _plots(plots) {
	Net& net = _stage.net;
	net.joined.connect(*this, [this](PeerId id) { greet(id); });
	net.left.connect(*this, [this](PeerId id, std::string name) { part(id, name); });
	net.introduced_again.connect(*this, [this](PeerId id) { add_once(_looks, id); });
	net.lands_came.connect(*this, [this](PeerId id) { show_lands(id, _stage.net.peer(id)->lands); });
	net.said.connect(*this, [this](PeerId id, std::string name, std::string text) {
		_stage.game.chat.hear({name, text});
		if (RemotePlayer* speaker = body(id)) speaker->say(text, BUBBLE_TIME);
	});
	net.calls.emote.heard.connect(*this, [this](PeerId id, int emote) {
		if (RemotePlayer* who = body(id)) who->emote(emote);
	});
	net.calls.snapshot.heard.connect(*this, [this](PeerId id, Snapshot news) {
		if (RemotePlayer* who = body(id)) who->take(news);
	});
	net.calls.feat.heard.connect(*this, [this](PeerId id, const Feat& feat) { watch(id, feat); });
	_stage.body.shot.connect(*this, [&net](Vec3 at) { net.tell(net.calls.feat, EVERYBODY, Feat{.kind = Feat::Shot, .at = at}); });
	net.join_failed.connect(*this, [this](std::string why) { _stage.toast(why); });
	net.status_changed.connect(*this, [this](std::string) { _stage.surroundings.company = _stage.net.status_text(); });  // also after somebody has come or gone
}

std::vector<Handle<RemotePlayer>> PeersScene::bodies() const {
	std::vector<Handle<RemotePlayer>> all;
	for (auto& [id, guest] : _guests)
		if (guest.body) all.push_back(guest.body);
	return all;
}

RemotePlayer* PeersScene::body(PeerId id) const {
	auto guest = _guests.find(id);
	return guest == _guests.end() ? nullptr : guest->second.body.get();
}

// ---- who comes and goes

void PeersScene::greet(PeerId id) {
	_stage.toast(fill("%s 님이 들어왔다!", _stage.net.name_of(id)));
	if (_quiet <= 0) _stage.sfx.play("levelup");
	_quiet = CHEERS_EVERY;
	add_once(_looks, id);
}

void PeersScene::part(PeerId id, const std::string& name) {
	show_lands(id, {});
	if (RemotePlayer* gone = body(id)) gone->remove_later();
	call_pet(_guests[id], "");
	_guests.erase(id);
	std::erase(_looks, id);
	_stage.toast(fill("%s 님이 나갔다.", name));
}

// ---- how they look

void PeersScene::see_to(PeerId id) {
	const Peer* who = _stage.net.peer(id);
	if (!who) return;
	Guest& guest = _guests[id];
	if (!guest.body) {
		auto made = std::make_unique<RemotePlayer>(_stage.models, *who, [&ground = _stage.ground](double x, double z) { return ground.surface(x, z); },
		                                           [&terrain = _stage.terrain](double x, double z) { return terrain.water(x, z); });
		add_flat_shadow(_stage, *made);
		LabelNode& name     = add_sign(made->crown, "", {0, 1.35, 0}, 0.006);
		name.font_size      = 44;
		name.outline        = 14;
		name.colour         = {0.86, 0.94, 1};
		name.outline_colour = {0.03, 0.04, 0.08, 0.9};
		guest = {*made, name, {}, ""};
		_stage.root().add(std::move(made));
	}
	guest.body->introduce(*who);
	if (guest.body->wants_dressing()) guest.body->dress();
	guest.name->text = tag_of(*who);
	call_pet(guest, who->look.pet);
}

void PeersScene::call_pet(Guest& guest, const std::string& species) {
	if (guest.species == species) return;
	guest.species = species;
	if (guest.pet) guest.pet->remove_later();
	if (species.empty()) return;
	PetFollower::Links links{
		.master = [master = guest.body] { return master ? PetFollower::Master{master->world_at() - Vec3{0, PlayerBody::HEIGHT / 2, 0}, master->facing()} : PetFollower::Master{}; },
		.floor  = [&ground = _stage.ground](const Vec3& at) { return ground.surface(at.x, at.z); },
	};
	auto pet  = std::make_unique<PetFollower>(links, PetFollower::model(_stage.models, species));
	guest.pet = *pet;
	_stage.root().add(std::move(pet));
}

// ---- what they do

// Shows another player's skill like one's own, but without shaking the camera or stopping time.
void PeersScene::watch(PeerId id, const Feat& feat) {
	RemotePlayer* who  = body(id);
	const double  away = glm::distance(feat.at, _stage.body.world_at());
	if (!who || away > WATCHED) return;
	Effects&     effects = _stage.effects;
	const double loud    = HUSHED + FADING * away;
	switch (feat.kind) {
	case Feat::Shot: return who->shoot(feat.at);
	case Feat::Skill:
		effects.skill(who->world_at(), feat.at, feat.element, feat.tier, feat.colour);
		return _stage.sfx.play_impact("skill_hit", feat.element, loud, SkillImpact::impact_pitch(feat.element));
	case Feat::GreatBlow:
		effects.nova(feat.at, Ultimate::RADIUS, feat.colour);
		effects.ring(feat.at, 0.65 * Ultimate::RADIUS, feat.colour);
		effects.burst("ult_nova", feat.at + Vec3{0, 1, 0}, 1, feat.colour);
		effects.flash_light(feat.at + Vec3{0, 1.4, 0}, feat.colour, 3, true);
		return _stage.sfx.play_impact("ult_hit", "", loud);
	}
}

void PeersScene::tick(double seconds) {
	_quiet -= seconds;
	if ((_looks_wait -= seconds) <= 0 && !_looks.empty()) {
		_looks_wait     = LOOKS_EVERY;
		const PeerId id = _looks.front();
		_looks.pop_front();
		see_to(id);
	}
	if ((_houses_wait -= seconds) <= 0 && !_houses.empty()) {
		_houses_wait           = HOUSES_EVERY;
		_plots.renew(_houses.front());
		_houses.pop_front();
	}
	_plots.raise();
	for (auto& other : bodies()) {
		other->tick(seconds);
		if (other->wants_dressing()) add_once(_looks, other->id);
	}
}

// ---- their houses

void PeersScene::show_lands(PeerId id, const Lands& lands) {
	auto& friends = _plots.friends;
	auto  renew   = [this](const std::string& land) {
		if (!Realty::owns(_stage.character(), land)) add_once(_houses, land);
	};
	for (auto land = friends.begin(); land != friends.end();) {
		const bool gone = land->second.peer == id && !lands.has(land->first);
		if (gone) renew(land->first);
		const Peer* other = gone ? _stage.net.owner_of(land->first) : nullptr;  // both bought it before they met
		if (other) land->second = {other->name, other->id, other->lands.find(land->first)->blocks};
		land = gone && !other ? friends.erase(land) : std::next(land);
	}
	for (auto& [name, land] : lands) {
		auto [known, fresh] = friends.try_emplace(name, Plots::Friend{_stage.net.name_of(id), id, land.blocks});
		if (fresh) renew(name);
		else if (known->second.peer == id) _plots.alter(name, land.blocks);  // when two players show the same land, only the one who came first can change it
	}
}
