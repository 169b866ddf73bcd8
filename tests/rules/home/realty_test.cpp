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
