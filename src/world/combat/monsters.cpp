#include "world/combat/monsters.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "net/net.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/settings/platform.h"
#include "rules/sky/game_time.h"
#include "rules/travel/warp.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"

#include <algorithm>

static constexpr double WAKE_EVERY = 0.5;  // s

Monsters::Monsters(Stage& stage)
	: _stage(stage), _links{.models = stage.models,
                            .ground = [&stage](double x, double z) { return stage.ground.surface(x, z); },
                            .water  = [&stage](double x, double z) { return stage.terrain.is_water(x, z); },
                            .sound  = [&stage](std::string_view name, double db, double pitch) { stage.sfx.play(name, db, pitch); }} {
	targets.emplace_back(stage.body);
}

MonsterBody& Monsters::make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key) {
	const Platform& platform = _stage.game.platform;
	_links.flat_shadow       = platform.light_gfx || platform.gfx_tier <= 0;

	auto& made   = holder.make<MonsterBody>(_links, record, ground, leash, key);
	made.slot    = _slot++;
	made.targets = targets;
	if (!key.empty()) {
		made.follow_host(_stage.net.role() == Net::Guest);
		_by_key[key] = made;
	}
	_stage.fights.watch(made);
	_all.emplace_back(made);
	return made;
}

std::vector<Handle<MonsterBody>> Monsters::all() const {
	std::erase_if(_all, [](auto& monster) { return !monster; });
	return _all;
}

MonsterBody* Monsters::find(const std::string& key) const {
	auto found = _by_key.find(key);
	return found == _by_key.end() ? nullptr : found->second.get();
}

int    Monsters::room() const { return SpawnPlan::budget(_stage.light()) - int(all().size()); }
double Monsters::away(const Vec3& at) const { return glm::distance(at, _stage.body.world_at()); }

void Monsters::fill_meadow() {
	const Zone* zone = _stage.game.data.zones.find("rabbit_meadow");
	if (!zone) return;
	std::vector<const Monster*> species;
	for (const Monster& monster : _stage.game.data.monsters)
		if (monster.zone == zone->id && !monster.boss) species.push_back(&monster);
	if (species.empty()) return;
	std::stable_sort(species.begin(), species.end(), [](auto* a, auto* b) { return a->level < b->level; });

	Node& holder = _stage.root().make<Node>("Meadow");
	int   count  = std::min(room(), SpawnPlan::target_count(zone->radius, int(species.size()), _stage.light()));
	auto  sizes  = SpawnPlan::pack_sizes(zone->id, count, int(species.size()));
	auto  spots  = SpawnPlan::pack_spots(zone->id, zone->radius, int(sizes.size()), SpawnPlan::entrance(zone->origin, zone->radius, Warp::ARRIVE_PAD));
	int   number = 0;
	for (int pack = 0; pack < int(sizes.size()); pack++)
		for (int member = 0; member < sizes[size_t(pack)]; member++, number++) {
			Vec2  at   = spots[size_t(pack)] + SpawnPlan::member_offset(zone->id, pack, member, sizes[size_t(pack)]);
			auto& made = make(*species[size_t(pack) % species.size()], _stage.terrain.snap(zone->origin + Vec3{at.x, 0, at.y}),
			                  {zone->origin, zone->radius - 1.5}, holder, fill("%s#%d", zone->id, number));
			made.zone  = zone->id;
			made.roams = true;
			if (SpawnPlan::is_rare(zone->id, GameTime::total_days(_stage.clock()), number)) made.make_rare();
		}
}

void Monsters::tick(int most_awake) {
	_links.juice = _stage.game.platform.juice_level;
	_links.light = _stage.light();
	if ((_wait -= _stage.frame.seconds()) > 0) return;
	_wait = WAKE_EVERY;
	std::erase_if(_by_key, [](auto& entry) { return !entry.second; });
	wake_the_near(most_awake);
}

void Monsters::wake_the_near(int most) {
	std::vector<std::pair<double, MonsterBody*>> near;
	for (auto& monster : all())
		if (!monster->dead() && !monster->follows_host()) near.emplace_back(away(monster->world_at()), monster.get());
	std::stable_sort(near.begin(), near.end(), [](auto& a, auto& b) { return a.first < b.first; });
	int awake = 0;
	for (auto& [far, monster] : near) {
		bool wakes = SpawnPlan::should_wake(far, awake, most);
		monster->sleep(!wakes);
		awake += wakes;
	}
}
