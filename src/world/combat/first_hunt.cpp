#include "world/combat/first_hunt.h"

#include "core/text.h"
#include "engine/scene/node.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/sky/game_time.h"
#include "rules/travel/warp.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

void fill_meadow(Stage& stage) {
	if (const Zone* zone = stage.game.data.zones.find("rabbit_meadow")) fill_hunting_ground(stage, *zone);
}

Node& fill_hunting_ground(Stage& stage, const Zone& zone) {
	Node&                       holder = stage.root().make<Node>("Monsters");
	std::vector<const Monster*> species;
	for (const Monster& monster : stage.game.data.monsters)
		if (monster.zone == zone.id && !monster.boss) species.push_back(&monster);
	if (species.empty()) return holder;
	std::stable_sort(species.begin(), species.end(), [](auto* a, auto* b) { return a->level < b->level; });

	const std::string& id     = zone.id;
	const int          kinds  = int(species.size());
	const auto         sizes  = SpawnPlan::pack_sizes(id, SpawnPlan::target_count(zone.radius, kinds, stage.light()), kinds);
	const auto         gate   = SpawnPlan::entrance(zone.origin, zone.radius, Warp::ARRIVE_PAD);
	const auto         spots  = SpawnPlan::pack_spots(id, zone.radius, int(sizes.size()), gate);
	int                number = 0;
	for (int pack = 0; pack < int(sizes.size()); pack++)
		for (int member = 0; member < sizes[size_t(pack)]; member++, number++) {
			Vec2  at      = spots[size_t(pack)] + SpawnPlan::member_offset(id, pack, member, sizes[size_t(pack)]);
			auto& monster = stage.monsters.make(*species[size_t(pack % kinds)], stage.terrain.snap(zone.origin + Vec3{at.x, 0, at.y}),
			                                    {zone.origin, zone.radius - 1.5}, holder, fill("%s#%d", id, number));
			monster.zone  = id;
			monster.roams = true;
			if (SpawnPlan::is_rare(id, GameTime::total_days(stage.clock()), number)) monster.make_rare();
		}
	return holder;
}
