#include <gtest/gtest.h>
#include "rules/social/ranking.h"

#include "core/text.h"

using Ranking::Row;

TEST(Ranking, announces_at_most_twelve) {
	std::vector<Row> rows{{"나|;: 비", 3, 20, 4, 1}, {" : "}};
	for (int i = 0; i < 13; i++) rows.push_back({fill("친구%d", i), 2});
	const std::string text = Ranking::pack_roster(rows);
	EXPECT_EQ(text.substr(0, text.find(';')), "나 비:3:20:4:1");
	EXPECT_EQ(Ranking::parse_roster(text).size(), 12u);

	const auto read = Ranking::parse_roster("가:0:-5:많이:2:더;;나:3; :1:1:1:1");
	ASSERT_EQ(read.size(), 1u);
	EXPECT_EQ(read[0].level, 1);
	EXPECT_EQ(read[0].gold, 0);
	EXPECT_EQ(read[0].kills, 0);
	EXPECT_EQ(read[0].ach, 2);
	EXPECT_TRUE(Ranking::parse_roster("  ").empty());
}

TEST(Ranking, lists_everybody_once) {
	const Row  me{"나", 7, 50, 3, 0, true, true};
	const auto rows = Ranking::board("gold", me, {{"형", 9}}, {{"나", 99, 999}, {"달", 2, 50, 1}}, {{"형", 1, 5000}, {"별", 3, 40, 1, 1, false, false, "거실"}});
	ASSERT_EQ(rows.size(), 4u);
	std::vector<std::string> names;
	for (auto& row : rows)
		if (row.name != "형") names.push_back(row.name);  // leaves out this player, whose gold the table has invented
	EXPECT_EQ(names, (std::vector<std::string>{"나", "달", "별"}));  // 50 each: by name
	EXPECT_EQ(rows[size_t(Ranking::my_rank(rows) - 1)].name, "나");

	const auto by_level = Ranking::board("height", me, {{"형", 9}}, {{"달", 2}});
	EXPECT_EQ(Ranking::line_of(by_level[0], Ranking::KINDS[0]), " 1등 ★ 형   Lv.9 (내 캐릭터)");
	EXPECT_EQ(Ranking::line_of(by_level[1], Ranking::KINDS[1]), " 2등 ☆ 나   50골드 ← 나!");
	EXPECT_EQ(Ranking::line_of(by_level[2], Ranking::KINDS[0]), " 3등 · 달   Lv.2 (같은 서버)");
	for (const char* server : {"거실", "거실 서버"}) EXPECT_TRUE(Ranking::line_of({.name = "별", .server = server}, Ranking::KINDS[0]).ends_with(" (거실 서버)"));
}
