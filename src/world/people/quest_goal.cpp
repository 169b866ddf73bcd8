#include "world/people/quest_goal.h"

#include "core/text.h"
#include "rules/character/learned.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/game.h"
#include "rules/land/world_map.h"
#include "rules/life/fishing.h"
#include "rules/life/gathering.h"
#include "rules/travel/warp.h"
#include "world/land/zones.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr int FARTHEST_LAKE = 12;  // rings round the village

Vec2 on_map(const Vec3& at) { return {at.x, at.z}; }

Destination home_of(const Stage& stage, const Monster& monster) {
	const GameData& data = stage.game.data;
	if (const Zone* zone = data.zones.find(monster.zone)) return {zone->id, zone->name, on_map(zone->origin)};
	const DungeonDef* dungeon = Dungeon::home_of(monster, data);
	return dungeon ? Destination{dungeon->id, dungeon->name, on_map(Warp::dungeon_arrival(Dungeon::origin(data, *dungeon), stage.dungeons.of(*dungeon), 0))} : Destination{};
}

Destination whoever_offers(std::string_view service, const GameData& data) {
	for (const Npc& npc : data.npcs)
		if (holds(npc.services, service)) return {npc.id, npc.name, on_map(npc.pos)};
	return {};
}

// The weakest monster that drops this thing, so that nobody is sent to wolves for something that mice have, too.
const Monster* who_drops(const std::string& item, const GameData& data) {
	const Monster* mildest = nullptr;
	for (const Monster& monster : data.monsters) {
		if (monster.leaves(item) && (!mildest || monster.level < mildest->level)) mildest = &monster;
	}
	return mildest;
}

Destination tree_or_vein(const Stage& stage, const std::string& item) {
	const Gatherable* nearest = nullptr;
	const Gathering::Source* source = nullptr;
	for (const Gathering::Source& one : Gathering::sources())
		for (const Gathering::Find& find : one.finds)
			for (const Gatherable& grown : stage.zones.gatherables()) {
				if (find.item != item || grown.kind != one.kind || !grown.node || Gathering::tier_of(grown.zone) < find.tier) continue;
				if (nearest && grown.zone != nearest->zone) continue;  // they are sorted from the mildest zone to the wildest: only the first zone counts
				if (nearest && glm::length(on_map(nearest->node->world_at())) <= glm::length(on_map(grown.node->world_at()))) continue;
				nearest = &grown;
				source  = &one;
			}
	return nearest ? Destination{nearest->zone, source->place, on_map(nearest->node->world_at())} : Destination{};
}

// The nearest lake to the village in which this fish bites most often.
Destination lake_with(const Stage& stage, const std::string& fish) {
	int    tier = 0;
	double best = 0;
	for (size_t water = 0; water < Fishing::waters().size(); water++) {
		double all = 0, wanted = 0;
		for (const Fishing::Catch& one : Fishing::waters()[water].fish) {
			all += one.weight;
			if (one.item == fish) wanted += one.weight;
		}
		if (wanted / all > best) best = wanted / all, tier = int(water) + 1;
	}
	for (int ring = 1; tier > 0 && ring <= FARTHEST_LAKE; ring++)
		for (Chunk chunk : WorldMap::chunks_around({}, ring)) {
			if (WorldMap::ring(chunk) != ring) continue;
			const MapSite site = stage.map.site_for(chunk);
			if (site.kind == "healing" && Fishing::tier_of(site) == tier) return {"", site.name, on_map(Fishing::dock_center(site))};
		}
	return {};
}

}  // namespace

Destination quest_goal(const Stage& stage, const ActiveQuest& quest) {
	const GameData& data = stage.game.data;
	if (quest.type == "job_advance") return whoever_offers("job", data);
	if (quest.type == "hunt") return home_of(stage, data.monsters[quest.target]);
	if (quest.type != "collect") return {};
	if (data.items[quest.target].type == "fish") return lake_with(stage, quest.target);
	if (const Monster* monster = data.monsters.find(quest.target_monster)) return home_of(stage, *monster);  // of an errand
	if (const Monster* monster = who_drops(quest.target, data)) return home_of(stage, *monster);
	if (Destination place = tree_or_vein(stage, quest.target); !place.name.empty()) return place;
	for (const Recipe& recipe : data.recipes)
		if (recipe.result == quest.target) return whoever_offers(recipe.station, data);
	return {};
}
