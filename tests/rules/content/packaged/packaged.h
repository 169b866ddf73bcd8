// The tables in data/, as the game reads them. These tests are for authors: each failure says which record to change, and how.
#pragma once
#include <algorithm>
#include <functional>
#include <set>
#include "rules/content/balance.h"
#include "rules/content/game_data.h"

inline const GameData& packaged() {
	static const GameData data(Folders{SOURCE_DIR, "no overlay"});
	return data;
}

using Names = std::set<std::string>;

// What the fishing lines and the ore and wood of the zones give.
inline const Names CAUGHT = {
	"fish_minnow", "fish_crucian", "fish_carp", "fish_catfish", "fish_trout", "fish_bass", "fish_snakehead", "fish_eel", "fish_piranha",
	"fish_sturgeon", "fish_moonfish", "fish_ghost_carp", "fish_lantern_deep", "fish_dragon_carp", "fish_golden", "fish_megalodon",
	"old_boot", "rusty_can"};

struct Gathered {
	const char* item;
	const char* zone;  // the mildest one that really offers it
};
inline constexpr Gathered GATHERED[] = {
	{"copper_ore", "ruined_mine"},   {"coal_lump", "ruined_mine"},      {"iron_ore", "ruined_mine"},
	{"silver_ore", "bandit_ridge"},  {"crystal_shard", "bandit_ridge"}, {"upgrade_stone", "bandit_ridge"},
	{"gold_ore", "ashen_volcano"},   {"mythic_ore", "ashen_volcano"},   {"log_oak", "rabbit_meadow"},
	{"bark_strip", "rabbit_meadow"}, {"tree_resin", "rabbit_meadow"},   {"log_hard", "bandit_ridge"},
	{"heartwood", "ashen_volcano"},  {"living_sap", "ashen_volcano"},
};

// The level from which a player meets this monster without help: its own, or never.
inline int met_at(const Monster& monster) {
	const GameData& data = packaged();
	if (!monster.zone.empty() && data.zones[monster.zone].dungeon.empty()) return monster.level;
	for (const DungeonDef& dungeon : data.dungeons) {
		if (dungeon.hidden || !dungeon.key_item.empty()) continue;
		if (dungeon.boss == monster.id || std::count(dungeon.mobs.begin(), dungeon.mobs.end(), monster.id))
			return std::max(monster.level, dungeon.level_min);
	}
	return 999;
}
