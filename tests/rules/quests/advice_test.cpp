#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/quests/advice.h"

TEST(Advice, knows_where_to_hunt) {
	struct { int level, low, high; const char* word; } cases[] = {{10, 16, 20, "위험"}, {10, 15, 20, "알맞음"}, {10, 1, 5, "쉬움"}, {10, 1, 6, "알맞음"}, {10, 0, 0, "모름"}};
	for (auto& c : cases) EXPECT_EQ(Advice::danger_of(c.level, c.low, c.high), c.word);

	SmallGame game;
	auto zone = [](const char* id, double x) {
		Zone zone;
		zone.id = id;
		zone.origin = {x, 0, 0};
		return zone;
	};
	auto monster = [](const char* id, const char* home, int level) {
		Monster monster;
		monster.id = id;
		monster.zone = home;
		monster.level = level;
		return monster;
	};
	game.data.zones.replace({zone("empty", 1), zone("far", 90), zone("near", 50), zone("hard", 5)});
	game.data.monsters.replace({monster("a", "far", 7), monster("b", "near", 12), monster("c", "near", 13), monster("d", "hard", 30)});
	std::vector<Advice::Ground> best = Advice::best_zones(10, game.data);
	ASSERT_EQ(best.size(), 3u);
	EXPECT_EQ(best[0].zone->id, "near");
	EXPECT_EQ(best[1].zone->id, "far");
	EXPECT_TRUE(best[0].fit == 1 && best[0].low == 12 && best[0].high == 13);
	EXPECT_EQ(Advice::best_zones(10, game.data, 0).size(), 1u);

	EXPECT_TRUE(Advice::warning(10, {5, 0, 0}, game.data).starts_with("위험!"));
	EXPECT_EQ(Advice::warning(30, {5, 0, 0}, game.data) + Advice::warning(10, {250, 0, 0}, game.data), "");
}

TEST(Advice, looks_ahead) {
	SmallGame game;
	EXPECT_EQ(Advice::next_gear(1, game.data.items).front()->id, "greatsword");
	EXPECT_EQ(Advice::open_quests(2, game.data.quests, {}).size(), 2u);
	EXPECT_TRUE(Advice::open_quests(2, game.data.quests, {"tails"}, "first_job").empty());
	EXPECT_EQ(Advice::job_line("thief", game.data.jobs), (Texts{"thief", "novice"}));
	Advice::Skills skills = Advice::skills_for(1, {"none", "novice", "thief"}, game.data);
	EXPECT_EQ(skills.now.size(), 3u);
	EXPECT_EQ(skills.soon.front()->id, "spin");

	Character who;
	who.inventory.add("tail", 2), who.wallet.gold = 200, who.state.level = 5;
	Recipe recipe;
	recipe.gold = 300, recipe.req_level = 7, recipe.materials = {{"tail", 2}};
	Advice::Shortfall lack = Advice::craft_shortfall(who, recipe);
	EXPECT_TRUE(lack.gold == 100 && lack.levels == 2 && lack.missing.empty() && !lack.can());
}

TEST(Advice, names_every_source_of_an_item) {
	SmallGame game;
	auto told = [&](const char* item, const Advice::Gifts& gifts = {}) {
		Texts lines;
		for (const Advice::Source& source : Advice::item_sources(item, game.data, gifts)) lines.push_back(std::string(source.kind) + ": " + source.text);
		return join(lines, "\n");
	};
	EXPECT_EQ(told("tail"), "사냥: 토끼 (Lv.1)를 잡으면 100%");
	EXPECT_EQ(told("bread", {{{"bread", 3}}, "bread"}), "퀘스트: «꼬리» 보상 x2\n룰렛: 하루 한 번 룰렛에서 x3\n튜토리얼: 맨 처음 안내를 마치면 준다");
	EXPECT_EQ(told("egg_bunny"), "펫알: 토끼를 잡다 보면 아주 가끔 나온다");
	EXPECT_EQ(told("upgrade_stone"), "채집: 광석 자리에서 캔다 (2등급 자리부터)");
	EXPECT_EQ(told("fish_snakehead"), "낚시: 먼 호수에서 낚인다 (2단)");
	EXPECT_EQ(told("club"), "");

	// The level of a monster changes how often it really drops a thing, except for bosses. The advice must tell this real
	// chance.
	struct { int level; bool boss; double chance; const char* told; } drops[] = {{1, false, 0.15, "68%"}, {1, false, 0.3, "100%"}, {20, false, 0.1, "35%"}, {90, false, 0.1, "10%"}, {1, true, 0.15, "15%"}};
	for (auto& c : drops) {
		Monster mouse;
		mouse.id = "mouse", mouse.level = c.level, mouse.boss = c.boss;
		mouse.drops = {{.item = "club", .chance = c.chance}};
		game.data.monsters.replace({mouse});
		EXPECT_TRUE(told("club").ends_with(c.told)) << told("club");
	}
}
