// The bodies of the packaged monsters: an id's letters choose them, and hidden words play tricks ("howl" holds an owl).
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <sstream>
#include "models/beings/monster.h"
#include "models/models.h"
#include "rules/content/game_data.h"

namespace {

// Built on the first call and kept for the whole run, so the tests here read one and the same
// object, and references into it stay valid until the process ends.
const GameData& packaged() {
	static const GameData data(Folders{SOURCE_DIR, "no overlay"});
	return data;
}

// Each row gives the kind that monster_kind must return for the ids beside it. The ids are split
// at spaces, so a new one needs only a space in front. An id written in two rows would count for
// the later one.
constexpr struct { const char* kind; const char* monsters; } BODIES[] = {
	{"rabbit",    "grass_rabbit angry_rabbit snow_hare rabbit_princess"},
	{"rodent",    "field_mouse sewer_rat"},
	{"mole",      "burrow_mole"},
	{"bat",       "cave_bat"},
	{"wyvern",    "frost_wyvern fire_drake"},
	{"dragon",    "void_wyrm bone_dragon flame_dragon_lord"},
	{"lizard",    "salt_salamander ash_basilisk"},
	{"snake",     "reed_viper sea_serpent"},
	{"frog",      "marsh_frog marsh_king_frog"},
	{"slime",     "mud_slime"},
	{"snail",     "shell_snail pearl_snail"},
	{"spider",    "web_spider"},
	{"scorpion",  "sand_scorpion"},
	{"worm",      "marsh_leech void_larva"},
	{"bug",       "brass_beetle rift_moth"},
	{"fish",      "reef_shark tide_siren"},
	{"scarecrow", "straw_scarecrow broken_doll"},
	{"bird",      "night_owl cliff_harpy ash_phoenix"},
	{"sheep",     "meadow_sheep ridge_goat"},
	{"boar",      "wild_boar"},
	{"beast",     "forest_wolf shadow_wolf snow_panther magma_hound"},
	{"treant",    "treant"},
	{"fairy",     "ice_pixie star_pixie"},
	{"wisp",      "frost_wisp"},
	{"ghost",     "chain_ghost soul_wraith"},
	{"zombie",    "prison_zombie grave_ghoul"},
	{"skeleton",  "dungeon_skeleton bone_archer"},
	{"goblin",    "mine_goblin pickaxe_goblin goblin_shaman goblin_scout cinder_imp goblin_warlord"},
	{"orc",       "orc_raider"},
	{"troll",     "club_troll"},
	{"golem",     "ice_golem stone_guardian flame_golem clock_colossus"},
	{"machine",   "rust_drill spring_automaton turret_engine"},
	{"knight",    "cell_jailer abyss_knight mirror_knight prison_warden gatekeeper"},
	{"bandit",    "road_bandit"},
	{"tentacle",  "void_eater eldritch_maw abyss_kraken"},
	{"caster",    "black_mage pale_lich chaos_cultist the_admin"},
};

}  // namespace

TEST(Packaged, monsters_look_like_what_they_are_called) {
	std::map<std::string, std::string> expected;
	for (auto [kind, monsters] : BODIES) {
		std::istringstream words(monsters);
		for (std::string id; words >> id;) expected[id] = kind;
	}
	// Goes through the monsters of the data, not through the table, so a row for an id that the
	// data does not have goes unnoticed.
	for (const Monster& monster : packaged().monsters) {
		// Must stand before the next check, because expected[...] adds an empty entry for an id it
		// lacks. Such a monster fails both checks, and the loop still goes on to the others.
		EXPECT_TRUE(expected.count(monster.id)) << "write down which body " << monster.id << " should have";
		EXPECT_EQ(monster_kind(monster.id), expected[monster.id]) << monster.id << ": another word hides in this id. Choose another id.";
	}
}

TEST(Packaged, only_bosses_look_like_bosses) {
	Models models(SOURCE_DIR);
	// Compares both ways: a boss that is_boss misses fails just as an ordinary monster taken for
	// one. Only the id is handed over, so the flag in the data cannot leak into the answer.
	for (const Monster& monster : packaged().monsters)
		EXPECT_EQ(models.is_boss(monster.id), monster.boss) << monster.id << ": a boss needs five times the hit points of its neighbours in level, another monster far less";
}
