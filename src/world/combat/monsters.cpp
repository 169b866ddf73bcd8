#include "world/combat/monsters.h"

#include "actors/people/remote_player.h"
#include "actors/player/player_body.h"
#include "engine/scene/scene.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/settings/platform.h"
#include "sound/sfx.h"
#include "world/combat/foe_view.h"
#include "world/combat/fights.h"
#include "world/combat/foe_tags.h"
#include "world/land/site_stream.h"
#include "world/land/terrain_stream.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"

#include <algorithm>

static constexpr double LOOK_EVERY   = 0.5;  // s
static constexpr double OUT_OF_SIGHT = 150;  // m
static constexpr double CLOSE        = 15;   // m: up to here a monster is as loud as beside the player;
static constexpr double FADING       = -0.8; // dB for each m beyond;
static constexpr double EARSHOT      = 40;   // m: from here on it is silent, because a host's game also moves the monsters that fight friends elsewhere
static constexpr size_t A_FRAME      = 2;    // monsters that are made in a frame that shows the world, if there is time
static constexpr double DOORWAY      = 5;    // m from its room to which a dungeon's monster can strike and shoot: not through the hill or a shut gate

Monsters::Monsters(Stage& stage)
	: _stage(stage),
	  _links{.models = stage.models,
	         .ground = [&stage](double x, double z) { return stage.ground.surface(x, z); },
	         .water  = [&stage](double x, double z) { return stage.terrain.is_water(x, z); },
	         .sound  = [this](const Vec3& at, std::string_view name, double db, double pitch) {
		         const double away = from_me(at);
		         if (away < EARSHOT && _stage.scene.view_on) _stage.sfx.play(name, db + FADING * std::max(0.0, away - CLOSE), pitch);
	         }} {
	targets.emplace_back(_stage.body);
	_stage.game.data.data_changed.connect(*this, [this](const std::string& kind) {
		if (kind != "monsters" && kind != "all") return;
		for (auto& monster : all())
			if (const Monster* now = _stage.game.data.monsters.find(monster->data.id)) monster->change_into(*now);
	});
}

MonsterBody& Monsters::make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key) {
	_links.light       = _stage.light();
	_links.flat_shadow = _stage.flat_shadows();
	auto& monster      = holder.make<MonsterBody>(_links, record, ground, leash, key);
	monster.slot       = _slot++;
	monster.targets    = {_stage.body};
	_all.emplace_back(monster);
	if (!key.empty()) {
		_by_key[key]    = monster;
		monster.targets = targets;
		monster.follow_host(copied());
	}
	_stage.fights.watch(monster);
	return monster;
}

void Monsters::bring(Node& holder, std::function<void(Node& holder)> make) {
	_coming.push_back({holder, std::move(make)});
}

// A ground that the player has left is emptied at the end of the frame: its monsters leave room for those of the next one.
static bool stays(const Node* ground) { return ground && !ground->going(); }

MonsterBody* Monsters::find(const std::string& key) const {
	auto found = _by_key.find(key);
	return found == _by_key.end() ? nullptr : found->second.get();
}

std::vector<Handle<MonsterBody>> Monsters::all() const {
	auto here = _all;
	std::erase_if(here, [](auto& monster) { return !monster; });
	return here;
}

int Monsters::room() const {
	if (!_stage.net.alone()) return 1000;  // no limit: all players in the room must have the same monsters
	const auto here   = std::count_if(_all.begin(), _all.end(), [](auto& monster) { return stays(monster.get()) && stays(monster->parent()); });
	const auto coming = std::count_if(_coming.begin(), _coming.end(), [](auto& one) { return stays(one.holder.get()); });
	return std::max(0, SpawnPlan::budget(_stage.light()) - int(here + coming));
}

double Monsters::from_me(const Vec3& at) const { return glm::distance(at, _stage.body.world_at()); }

bool Monsters::walled_off(const MonsterBody& monster) const { return monster.leash.sides.x > 0 && monster.leash.beyond(_stage.body.world_at()) > DOORWAY; }

bool Monsters::threaten(double range) const {
	return std::any_of(_all.begin(), _all.end(), [&](auto& monster) { return monster && !monster->dead() && monster->shown() && from_me(monster->world_at()) < range && !walled_off(*monster); });
}

bool Monsters::hunt(double range) const {
	return std::any_of(_all.begin(), _all.end(), [&](auto& monster) { return monster && monster->hunting() && from_me(monster->world_at()) < range; });
}

std::vector<Vec3> Monsters::players() const {
	std::vector<Vec3> places{_stage.body.world_at()};
	if (_stage.net.role() == Net::Host)
		for (const Peer& peer : _stage.net.peers) places.push_back(peer.now.at);
	return places;
}

double Monsters::away(const Vec3& at) const {
	double nearest = 1e300;
	for (const Vec3& player : players()) nearest = std::min(nearest, glm::distance(at, player));
	return nearest;
}

// True when the monsters here are copies of the host's. While the host is silent, or still on the title screen, each
// guest's game runs its own monsters.
bool Monsters::copied() const { return _stage.net.role() == Net::Guest && _stage.net.peer(HOST); }

void Monsters::tick(double dt) {
	_links.juice = _stage.game.platform.juice_level;
	const bool theirs = copied();
	for (auto& [key, monster] : _by_key) {
		if (!monster || monster->follows_host() == theirs) continue;
		monster->follow_host(theirs);
		for (auto& minion : std::exchange(monster->minions, {}))  // other players' games don't know the minions
			if (minion) minion->remove_later();
	}
	make_next();
	_wait -= dt;
	if (_wait <= 0) look();
	rank_warnings();
	foe = tag_monsters(_stage);
	show_foe(_stage, dt);
}

// Makes monsters that were brought: one in each frame, or a busy machine would never have any; more while there is time.
void Monsters::make_next() {
	if (!_stage.sites.stands_round(_stage.body.world_at())) return;  // what doesn't move comes first
	const size_t most = _stage.warps.veiled() ? _coming.size() : std::min(A_FRAME, _coming.size());
	for (size_t made = 0; made < most && (made == 0 || _stage.building_ms() > 0); made++) {
		const Coming next = std::move(_coming.front());
		_coming.pop_front();
		if (stays(next.holder.get())) next.make(*next.holder);
	}
}

// When many monsters wind up, their warnings would cover the whole ground in red: so only those that strike next get a
// strong one.
void Monsters::rank_warnings() {
	constexpr size_t AT_ONCE = 2;
	constexpr double NEAR    = 25;  // m
	std::vector<MonsterBody*> warns;
	for (auto& monster : _all)
		if (monster && monster->winding_up() && from_me(monster->world_at()) < NEAR) warns.push_back(monster.get());
	std::stable_sort(warns.begin(), warns.end(), [](auto* a, auto* b) { return a->intent().left < b->intent().left; });
	for (size_t i = 0; i < warns.size(); i++) warns[i]->strikes_soon = i < AT_ONCE;
}

// Decides whom monsters may hunt: the player and, at a host, all others in the room. Minions and a villager's fighter
// aren't in `_by_key`: other players' games don't know them, so they only hunt the player at this machine.
void Monsters::see_friends() {
	std::vector<Handle<Node>> now{_stage.body};
	if (_stage.net.role() == Net::Host)
		for (Node* other : _stage.scene.group(RemotePlayer::GROUP)) now.emplace_back(other);
	if (now == targets) return;
	targets = now;
	for (auto& [key, monster] : _by_key) monster->targets = targets;
}

// Wakes the nearest monsters and lets the others sleep. Players who stand close together share one limit of awake
// monsters.
void Monsters::look() {
	_wait = LOOK_EVERY;
	forget_gone();
	see_friends();
	const std::vector<Vec3> all_players = players();
	struct Group { Vec3 at; int awake = 0; };
	std::vector<Group>  groups;
	std::vector<size_t> group_of;
	for (const Vec3& player : all_players) {
		size_t group = 0;
		while (group < groups.size() && glm::distance(groups[group].at, player) > 2 * SpawnPlan::AWAKE_RANGE) group++;
		if (group == groups.size()) groups.push_back({player});
		group_of.push_back(group);
	}

	struct Near { double away; size_t player; MonsterBody* monster; };
	std::vector<Near> nearest;
	for (auto& monster : _all) {
		if (monster->dead() || monster->follows_host()) continue;
		Near near{1e300, 0, monster.get()};
		const Vec3 at = monster->world_at();
		for (size_t i = 0; i < all_players.size(); i++)
			if (double far = glm::distance(at, all_players[i]); far < near.away) near.away = far, near.player = i;
		monster->afar = near.player > 0 && (glm::distance(at, all_players[0]) > OUT_OF_SIGHT || (monster->on_land && !_stage.ground.ready_at(at)));
		nearest.push_back(near);
	}
	std::sort(nearest.begin(), nearest.end(), [](auto& a, auto& b) { return a.away < b.away; });
	for (auto& [distance, player, monster] : nearest) {
		int& awake = groups[group_of[player]].awake;
		bool wakes = SpawnPlan::should_wake(distance, awake, _stage.awake_max);
		monster->sleep(!wakes);
		awake += wakes;
	}
}

void Monsters::forget_gone() {
	std::erase_if(_all, [](auto& monster) { return !monster; });
	std::erase_if(_by_key, [](auto& entry) { return !entry.second; });
}
