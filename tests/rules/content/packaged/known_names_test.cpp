#include <gtest/gtest.h>
#include "packaged.h"

// Ids that the game itself names. Rename one and a pet, a tower prize or a toast goes missing.
TEST(Packaged, what_the_game_names_is_there) {
	const GameData& data = packaged();
	struct { Kind kind; std::vector<const char*> ids; } known[] = {
		{Kind::Items, {
			"wooden_club", "rabbit_liver", "upgrade_stone", "tower_ticket", "horse_whistle", "fishing_rod", "hoe", "watering_can", "pickaxe", "cooking_pot",
			"potion_small", "potion_mid", "potion_large", "potion_elixir", "potion_luck", "potion_speed", "potion_strength", "potion_iron_skin",
			"elemental_core", "mythril_ingot", "phoenix_feather", "adamant_ingot", "void_shard", "ancient_dragon_scale", "star_fragment",
			"cabbage", "carrot", "potato", "tomato", "strawberry", "corn", "wheat", "pumpkin", "watermelon"}},
		{Kind::Monsters, {
			"grass_rabbit", "angry_rabbit", "rabbit_princess", "field_mouse", "mud_slime", "marsh_frog", "marsh_king_frog", "mine_goblin", "goblin_shaman",
			"pickaxe_goblin", "cave_bat", "forest_wolf", "shadow_wolf", "treant", "dungeon_skeleton", "black_mage", "magma_hound", "flame_golem",
			"bone_dragon", "flame_dragon_lord", "abyss_knight", "gatekeeper", "the_admin"}},
		{Kind::Quests, {"chief_daily_hunt", "chief_daily_collect"}},
		{Kind::Jobs, {"novice", "super_novice", "super_super_novice", "grand_novice"}},
		{Kind::Wanderers, {"runaway_knight"}},
		{Kind::Zones, {
			"rabbit_meadow", "sludge_marsh", "ruined_mine", "howling_forest", "bandit_ridge", "under_prison", "ashen_volcano", "isolated_dungeon"}},
		{Kind::Npcs, {"village_chief", "potion_seller", "realtor", "blacksmith", "tanner", "alchemist", "job_master"}},
	};
	for (const auto& [kind, ids] : known)
		for (const char* id : ids)
			EXPECT_TRUE(data.get_all(kind).has(id)) << "data/" << kind_key(kind) << ".json must keep the id " << id;
	for (const std::string& id : caught()) EXPECT_TRUE(data.items.has(id)) << "fish bite as " << id;
	for (const Gathered& found : gathered()) EXPECT_TRUE(data.items.has(found.item)) << "veins and trees give " << found.item;
	EXPECT_FALSE(data.monsters.has("duel_bot")) << "duels make their own duel_bot";
}

TEST(Packaged, first_things_are_as_the_game_tells_them) {
	const GameData& data = packaged();
	EXPECT_EQ(data.items["wooden_club"].name, "나무 몽둥이");
	EXPECT_EQ(data.items["wooden_club"].atk, 3);
	EXPECT_EQ(data.items["rabbit_liver"].name, "토끼 간");
	EXPECT_EQ(data.items["fishing_rod"].price, 40) << "villagers tell this price";
	EXPECT_EQ(data.npcs["village_chief"].name, "이장");
	EXPECT_EQ(data.npcs["village_chief"].services, std::vector<std::string>{"quest"});
	EXPECT_EQ(data.jobs["novice"].tier, 0) << "else the first job quest is done before it begins";
	EXPECT_EQ(data.jobs["novice"].growth, 1.0);

	const Quest* first = nullptr;
	for (const Quest& quest : data.quests)
		if (quest.giver == "village_chief" && (!first || quest.req_level < first->req_level)) first = &quest;
	ASSERT_TRUE(first);
	EXPECT_EQ(first->title, "토끼 간 스무 개");
	EXPECT_EQ(first->target, "rabbit_liver");
	EXPECT_EQ(first->count, 20);

	for (const char* id : {"tower_ticket", "horse_whistle", "fishing_rod", "pickaxe"}) EXPECT_TRUE(data.items[id].shop) << id << " must be in the shop";
	EXPECT_FALSE(data.items["rabbit_liver"].shop) << "else nobody hunts for the chief's first quest";
	struct { const char* what; int least; bool (*is)(const Item&); } wares[] = {
		{"axes to fell trees with", 1, [](const Item& item) { return item.shape == "axe"; }},
		{"seeds", 4, [](const Item& item) { return item.type == "seed"; }},
		{"cures for raw fish", 1, [](const Item& item) { return !item.cure.empty(); }},
		{"ways home", 1, [](const Item& item) { return item.effect == "return_town"; }},
	};
	for (const auto& ware : wares) {
		int sold = 0;
		for (const Item& item : data.items) sold += item.shop && ware.is(item);
		EXPECT_GE(sold, ware.least) << "the shop must have " << ware.what;
	}
	const Names services = {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty", "board", "tower"};
	for (const Npc& npc : data.npcs)
		for (const std::string& service : npc.services) EXPECT_TRUE(services.count(service)) << npc.id << ": nobody can do \"" << service << "\"";
	struct { const char* trial; const char* job; } trials[] = {{"apple_shot", "궁수"}, {"romance_over_efficiency", "마검사"}, {"eclipse_night", "월식사제"}};
	for (auto [trial, job] : trials)
		for (const Job& one : data.jobs)
			if (one.condition && one.condition->id == trial) {
				EXPECT_EQ(one.name, job) << "whoever passes " << trial << " is told so";
			}
	struct { const char* egg; const char* pet; } eggs[] = {
		{"egg_bunny", "bunny"}, {"egg_slimy", "slimy"}, {"egg_batty", "batty"}, {"egg_wolfy", "wolfy"},
		{"egg_froggy", "froggy"}, {"egg_goblet", "goblet"}, {"egg_bonely", "bonely"}, {"egg_dragonet", "dragonet"}};
	for (auto [egg, pet] : eggs) EXPECT_EQ(data.items[egg].pet, pet);
	for (const Monster& monster : data.monsters)
		for (const Drop& drop : monster.drops)
			if (drop.item == "rabbit_liver") {
				EXPECT_EQ(monster.zone, "rabbit_meadow") << "the guide sends livers' hunters to the meadow";
			}
}
