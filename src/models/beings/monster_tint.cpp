#include "models/beings/monster_tint.h"

#include "core/geometry.h"

namespace {

constexpr struct { std::string_view id; Colour tint; } TINTS[] = {
	// meadow and marsh
	{"grass_rabbit", {0.8, 0.76, 0.66}},
	{"angry_rabbit", {0.62, 0.36, 0.32}},
	{"rabbit_princess", {0.92, 0.78, 0.8}},
	{"snow_hare", {0.9, 0.92, 0.95}},
	{"field_mouse", {0.52, 0.46, 0.4}},
	{"sewer_rat", {0.42, 0.42, 0.4}},
	{"meadow_sheep", {0.72, 0.66, 0.58}},
	{"ridge_goat", {0.6, 0.56, 0.52}},
	{"burrow_mole", {0.44, 0.36, 0.32}},
	{"straw_scarecrow", {0.5, 0.34, 0.26}},
	{"broken_doll", {0.62, 0.46, 0.56}},
	{"mud_slime", {0.42, 0.36, 0.24}},
	{"marsh_frog", {0.36, 0.56, 0.3}},
	{"marsh_king_frog", {0.3, 0.58, 0.4}},
	{"shell_snail", {0.66, 0.54, 0.42}},
	{"pearl_snail", {0.78, 0.76, 0.84}},
	{"marsh_leech", {0.5, 0.38, 0.44}},
	{"void_larva", {0.48, 0.36, 0.58}},
	{"reed_viper", {0.44, 0.54, 0.3}},
	{"sea_serpent", {0.28, 0.54, 0.56}},
	// woods and mines
	{"forest_wolf", {0.4, 0.4, 0.44}},
	{"shadow_wolf", {0.24, 0.22, 0.3}},
	{"snow_panther", {0.8, 0.82, 0.86}},
	{"magma_hound", {0.42, 0.18, 0.12}},
	{"wild_boar", {0.52, 0.4, 0.32}},
	{"night_owl", {0.56, 0.46, 0.36}},
	{"cliff_harpy", {0.6, 0.46, 0.52}},
	{"ash_phoenix", {0.66, 0.32, 0.2}},
	{"cave_bat", {0.28, 0.24, 0.28}},
	{"web_spider", {0.42, 0.36, 0.4}},
	{"brass_beetle", {0.7, 0.54, 0.26}},
	{"rift_moth", {0.56, 0.46, 0.68}},
	{"sand_scorpion", {0.72, 0.56, 0.36}},
	{"treant", {0.28, 0.46, 0.26}},
	{"mine_goblin", {0.46, 0.58, 0.34}},
	{"pickaxe_goblin", {0.5, 0.6, 0.3}},
	{"goblin_scout", {0.42, 0.6, 0.4}},
	{"goblin_shaman", {0.38, 0.52, 0.4}},
	{"goblin_warlord", {0.34, 0.5, 0.26}},
	{"cinder_imp", {0.7, 0.34, 0.26}},
	{"road_bandit", {0.56, 0.4, 0.34}},
	{"orc_raider", {0.46, 0.56, 0.34}},
	{"club_troll", {0.48, 0.52, 0.6}},
	{"rust_drill", {0.66, 0.42, 0.28}},
	{"spring_automaton", {0.72, 0.62, 0.42}},
	{"turret_engine", {0.5, 0.54, 0.6}},
	// the dead and their keepers
	{"dungeon_skeleton", {0.84, 0.82, 0.72}},
	{"bone_archer", {0.84, 0.82, 0.72}},
	{"prison_zombie", {0.5, 0.58, 0.42}},
	{"grave_ghoul", {0.44, 0.54, 0.5}},
	{"chain_ghost", {0.62, 0.72, 0.76}},
	{"soul_wraith", {0.7, 0.66, 0.82}},
	{"cell_jailer", {0.44, 0.46, 0.52}},
	{"prison_warden", {0.5, 0.42, 0.34}},
	{"abyss_knight", {0.24, 0.22, 0.32}},
	{"mirror_knight", {0.68, 0.74, 0.82}},
	{"gatekeeper", {0.3, 0.26, 0.3}},
	{"black_mage", {0.26, 0.18, 0.34}},
	{"chaos_cultist", {0.5, 0.2, 0.26}},
	{"pale_lich", {0.62, 0.68, 0.66}},
	{"the_admin", {0.12, 0.14, 0.18}},
	// ice, sea and fire
	{"ice_pixie", {0.62, 0.8, 0.92}},
	{"star_pixie", {0.92, 0.74, 0.86}},
	{"frost_wisp", {0.6, 0.8, 0.95}},
	{"ice_golem", {0.72, 0.86, 0.95}},
	{"stone_guardian", {0.72, 0.7, 0.66}},
	{"flame_golem", {0.52, 0.34, 0.26}},
	{"clock_colossus", {0.82, 0.66, 0.4}},
	{"frost_wyvern", {0.5, 0.66, 0.78}},
	{"fire_drake", {0.62, 0.26, 0.18}},
	{"reef_shark", {0.44, 0.56, 0.66}},
	{"tide_siren", {0.4, 0.68, 0.66}},
	{"salt_salamander", {0.72, 0.68, 0.62}},
	{"ash_basilisk", {0.44, 0.38, 0.38}},
	{"bone_dragon", {0.8, 0.78, 0.68}},
	{"void_eater", {0.44, 0.3, 0.54}},
	{"eldritch_maw", {0.36, 0.46, 0.4}},
	{"abyss_kraken", {0.26, 0.36, 0.54}},
};
constexpr Colour CLAY{0.72, 0.6, 0.48}, BLOOD{0.5, 0.12, 0.16};

}  // namespace

Colour monster_tint(std::string_view id, int difficulty) {
	for (auto& row : TINTS)
		if (row.id == id) return row.tint;
	return CLAY.mixed(BLOOD, clamp(difficulty / 5.0, 0, 1));
}
