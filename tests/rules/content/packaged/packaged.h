// The tables in data/, as the game reads them. These tests are for authors: each failure says which record to change, and how.
#pragma once
#include <algorithm>
#include <functional>
#include <set>
#include "rules/content/balance.h"
#include "rules/content/game_data.h"
#include "rules/life/fishing.h"
#include "rules/life/gathering.h"

inline const GameData& packaged() {
	static const GameData data(Folders{SOURCE_DIR, "no overlay"});
	return data;
}

using Names = std::set<std::string>;

// Everything that can be fished.
inline Names caught() {
	Names fish;
	for (const Fishing::Water& water : Fishing::waters())
		for (const Fishing::Catch& one : water.fish) fish.insert(one.item);
	return fish;
}

struct Gathered {
	std::string item, kind, zone;  // the mildest zone that really offers it
};
inline std::vector<Gathered> gathered() {
	std::vector<Gathered> all;
	for (const Gathering::Source& source : Gathering::sources())
		for (const Gathering::Find& find : source.finds)
			for (const Zone& zone : packaged().zones) {  // zones stand in the table in the order of their levels
				const bool ore = source.kind == std::string("ore");
				const int  tier = Gathering::tier_of(zone.id);
				const bool here = ore ? zone.id == "ruined_mine" || tier > 1 : zone.tree > 0 && !zone.dead;
				if (!here || tier < find.tier || !zone.dungeon.empty()) continue;
				all.push_back({find.item, source.kind, zone.id});
				break;
			}
	return all;
}

inline bool in_a_chest(const std::string& key) {
	for (const DungeonDef& dungeon : packaged().dungeons)
		for (const ItemCount& found : dungeon.reward)
			if (found.item == key) return true;
	return key.empty();
}

// The level at which a player can first fight this monster: mostly its own; 999 when nobody can get to it.
inline int met_at(const Monster& monster) {
	const GameData& data = packaged();
	if (!monster.zone.empty() && data.zones[monster.zone].dungeon.empty()) return monster.level;
	for (const DungeonDef& dungeon : data.dungeons) {
		if (!in_a_chest(dungeon.key_item)) continue;
		if (dungeon.boss == monster.id || std::count(dungeon.mobs.begin(), dungeon.mobs.end(), monster.id))
			return std::max(monster.level, dungeon.level_min);
	}
	return 999;
}
