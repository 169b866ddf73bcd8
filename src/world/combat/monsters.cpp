#include "world/combat/monsters.h"

#include "actors/player/player_body.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/settings/platform.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"

#include <algorithm>

static constexpr double LOOK_EVERY = 0.5;  // s

Monsters::Monsters(Stage& stage)
	: _stage(stage),
	  _links{.models = stage.models,
	         .ground = [&stage](double x, double z) { return stage.ground.surface(x, z); },
	         .water  = [&stage](double x, double z) { return stage.terrain.is_water(x, z); },
	         .sound  = [&stage](std::string_view name, double db, double pitch) { stage.sfx.play(name, db, pitch); }} {
	targets.emplace_back(_stage.body);
	_stage.game.data.data_changed.connect(*this, [this](const std::string& kind) {
		if (kind != "monsters" && kind != "all") return;
		for (auto& monster : all())
			if (const Monster* now = _stage.game.data.monsters.find(monster->data.id)) monster->change_into(*now);
	});
}

MonsterBody& Monsters::make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key) {
	_links.light       = _stage.light();
	_links.flat_shadow = _stage.light() || _stage.game.platform.gfx_tier <= 0;
	auto& monster      = holder.make<MonsterBody>(_links, record, ground, leash, key);
	monster.slot       = _slot++;
	monster.targets    = targets;
	if (key.empty()) monster.targets.resize(1);  // others don't see it
	_all.emplace_back(monster);
	if (!key.empty()) {
		_by_key[key] = monster;
		monster.follow_host(_stage.net.role() == Net::Guest);
	}
	_stage.fights.watch(monster);
	return monster;
}

MonsterBody* Monsters::find(const std::string& key) const {
	auto found = _by_key.find(key);
	return found == _by_key.end() ? nullptr : found->second.get();
}

std::vector<Handle<MonsterBody>> Monsters::all() const {
	auto here = _all;
	std::erase_if(here, [](auto& monster) { return !monster; });
	return here;
}

int Monsters::room() {
	forget_gone();
	return std::max(0, SpawnPlan::budget(_stage.light()) - int(_all.size()));
}

double Monsters::away(const Vec3& at) const { return glm::distance(at, _stage.body.world_at()); }

void Monsters::tick(double dt) {
	_links.juice = _stage.game.platform.juice_level;
	_wait -= dt;
	if (_wait <= 0) look();
}

void Monsters::look() {
	_wait = LOOK_EVERY;
	forget_gone();
	std::vector<std::pair<double, MonsterBody*>> nearest;
	for (auto& monster : _all)
		if (!monster->dead() && !monster->follows_host()) nearest.emplace_back(away(monster->world_at()), monster.get());
	std::sort(nearest.begin(), nearest.end(), [](auto& a, auto& b) { return a.first < b.first; });

	int awake = 0;
	for (auto& [distance, monster] : nearest) {
		bool wakes = SpawnPlan::should_wake(distance, awake, _stage.awake_max);
		monster->sleep(!wakes);
		awake += wakes;
	}
}

void Monsters::forget_gone() {
	std::erase_if(_all, [](auto& monster) { return !monster; });
	std::erase_if(_by_key, [](auto& entry) { return !entry.second; });
}
