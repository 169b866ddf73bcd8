#include "rules/home/realty.h"

#include <gtest/gtest.h>

TEST(Realty, knows_a_plot_from_the_first_visit_on) {
	MapSite lake{.kind = "healing", .name = "잔잔호수", .radius = 38, .center = {420, 0, 60}, .chunk = {3, 0}};
	MapSite field{.kind = "wild", .name = "허허벌판", .center = {-300, 0, 60}, .chunk = {-3, 0}};
	MapSite heath{.kind = "high_field", .radius = 44, .center = {0, 0, 0}};
	EXPECT_TRUE(Realty::near_plot(lake, {420, 90, 97}));  // height doesn't count
	EXPECT_FALSE(Realty::near_plot(lake, {420, 0, 98}));
	EXPECT_TRUE(Realty::near_plot(field, {-279, 0, 60}));
	EXPECT_FALSE(Realty::near_plot(field, {-278.9, 0, 60}));
	EXPECT_FALSE(Realty::near_plot(heath, {0, 0, 0}));

	struct { const MapSite& site; Vec3 at; bool there; } cases[] = {  // `there`: near enough to buy, build and sow
		{lake, {442, 5, 60}, true}, {lake, {455, 0, 60}, true}, {lake, {455.1, 0, 60}, false}, {lake, {420, 0, 60}, false},
		{field, {-313, 0, 73}, true}, {field, {-313.1, 0, 73}, false}, {heath, {0, 0, 0}, false}};
	for (auto& [site, at, there] : cases) EXPECT_EQ(Realty::at_plot(site, at), there) << site.kind << at.x;

	CharacterState state;
	EXPECT_TRUE(Realty::discover(state, lake));
	lake.name = "딴 이름";
	EXPECT_FALSE(Realty::discover(state, lake));
	ASSERT_TRUE(state.seen_lands.has("3:0"));
	EXPECT_EQ(state.seen_lands["3:0"].name, "잔잔호수");
}

TEST(Realty, reads_only_its_own_ids) {
	EXPECT_EQ(Realty::chunk_of("-3:12"), (Chunk{-3, 12}));
	EXPECT_EQ(Realty::chunk_of(Realty::land_id({7, -7})), (Chunk{7, -7}));
	for (const char* id : {"", "3", "3:", "3:4:5", "a:b", "3:99999999999", "1.5:2"}) EXPECT_FALSE(Realty::chunk_of(id)) << id;
}

TEST(Realty, asks_more_farther_out) {
	struct { Chunk chunk; const char* kind; int64_t price; } cases[] = {
		{{0, 0}, "healing", 1200}, {{2, -1}, "healing", 1200}, {{2, -1}, "wild", 720}, {{3, 0}, "healing", 1700}, {{-7, 3}, "wild", 2220}};
	for (auto& [chunk, kind, price] : cases) EXPECT_EQ(Realty::price_for(chunk, kind), price) << chunk.x << kind;

	CharacterState state;
	for (const char* id : {"-3:0", "2:-2", "nowhere", "-2:1", "2:0"}) state.seen_lands[id] = {"", "healing"};
	std::string ids;
	for (auto& plot : Realty::catalog(state)) ids += plot.id + " ";
	EXPECT_EQ(ids, "-2:1 2:-2 2:0 -3:0 ");
}

TEST(Realty, sells_and_takes_back_for_half) {
	Character who;
	who.wallet.gold = 1199;
	EXPECT_EQ(Realty::buy(who, "2:0").reason, "그런 땅은 안 팔아요. 직접 가 보고 오세요.");
	who.state.seen_lands["2:0"] = {"호수", "healing"};
	EXPECT_EQ(Realty::buy(who, "2:0").reason, "1200골드가 있어야 해요. 지금 1199골드.");
	who.wallet.gold = 1200;
	EXPECT_TRUE(Realty::buy(who, "2:0"));
	EXPECT_EQ(who.wallet.gold, 0);
	EXPECT_EQ(Realty::buy(who, "2:0").reason, "이미 손님 땅인데요?");
	EXPECT_EQ(Realty::sell(who, who.state.lands.begin()->first).gold, 600);
	EXPECT_EQ(Realty::sell(who, "2:0").reason, "손님 땅이 아닌데요.");

	who.state.lands["2:0"].price = INT64_MAX;  // a save may claim any price
	EXPECT_EQ(Realty::sell(who, "2:0").gold, 600);
	who.state.lands["2:0"] = {};  // a plot from an old save, which doesn't tell its price
	EXPECT_EQ(Realty::sell(who, "2:0").gold, 600);
}
