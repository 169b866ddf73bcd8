#include "rules/land/world_map.h"

#include <gtest/gtest.h>

#include "rules/content/game_data.h"
#include "rules/land/build_queue.h"

TEST(WorldMap, names_directions_and_squares) {
	EXPECT_EQ(WorldMap::chunk_of(-0.1, 240), (Chunk{-1, 2}));
	struct { Chunk chunk; const char* toward; int spot; } cases[] = {
		{{0, 0}, "", 0}, {{2, 0}, "동", 0}, {{-2, -2}, "북서", 0}, {{0, -3}, "북", 1}, {{3, 3}, "남동", 2},
	};
	for (auto& c : cases) {
		EXPECT_EQ(WorldMap::compass_of(c.chunk), c.toward);
		EXPECT_EQ(WorldMap::sector_spot(c.chunk), c.spot) << c.toward;
	}
	EXPECT_EQ(WorldMap::field_label({0, -2}), "들판 — 마을 북 2칸");
	EXPECT_EQ(WorldMap::field_label({0, 1}), "들판 — 마을 남 1칸");
	for (double x : {-50, 50}) EXPECT_EQ(WorldMap::field_label(WorldMap::chunk_of(x, 0.8 * x)), "마을 들판");
}

TEST(WorldMap, decides_each_square_from_its_numbers) {
	WorldMap           map;
	std::map<std::string, int> kinds;
	for (Chunk chunk : WorldMap::chunks_around({}, 20)) {
		MapSite site = map.site_for(chunk);
		kinds[site.kind]++;
		EXPECT_EQ(site.name.find(" (Lv.") != std::string::npos, site.kind == "high_field");
		EXPECT_EQ(site.level >= 20, site.kind != "home");
	}
	EXPECT_EQ(kinds["home"], 9);
	EXPECT_NEAR(kinds["high_field"] / 1672.0, 0.4, 0.05);
	EXPECT_NEAR(kinds["healing"] / 1672.0, 0.5, 0.05);
}

TEST(WorldMap, ranks_own_land_above_reserved_above_unlivable) {
	WorldMap map;
	Chunk    chunk{4, 0};
	map.habitable = [](Vec3) { return false; };
	EXPECT_EQ(map.site_for(chunk).kind, "unlivable");
	map.reserve_area({520, 0, 60}, 20);
	EXPECT_EQ(map.site_for(chunk).kind, "home");
	EXPECT_FALSE(map.is_reserved({5, 0}));
	map.pin_site(chunk, "wild");
	EXPECT_EQ(map.site_for(chunk).kind, "wild");
	EXPECT_EQ(map.site_for(chunk).radius, 0);
}

TEST(WorldMap, picks_monsters_of_about_the_level) {
	Table<Monster> table;
	auto monster = [](const char* id, int level, bool boss = false) {
		Monster m;
		m.id    = id;
		m.level = level;
		m.boss  = boss;
		return m;
	};
	table.replace({monster("rat", 1), monster("wolf", 22), monster("king", 20, true), monster("bear", 18), monster("imp", 30)});
	auto picked = WorldMap::pick_monsters(table, 20, 2);
	ASSERT_EQ(picked.size(), 2u);
	EXPECT_EQ(picked[0]->id + picked[1]->id, "wolfbear");
}

TEST(BuildQueue, runs_within_its_time_but_at_least_one_job) {
	BuildQueue       queue;
	double           now = 0;
	std::vector<int> done;
	for (int i = 0; i < 7; i++)
		queue.add({i % 2, 0}, [&, i] {
			done.push_back(i);
			now += 3;
		});
	auto clock = [&] { return now; };
	queue.run(4, clock);
	EXPECT_EQ(done, (std::vector{0})) << "one more would take too long";
	queue.drop({1, 0});
	queue.run(0, clock);
	EXPECT_EQ(done, (std::vector{0, 2}));
	queue.finish({0, 0});
	EXPECT_EQ(done, (std::vector{0, 2, 4, 6}));
	EXPECT_EQ(queue.size(), 0u);
}
