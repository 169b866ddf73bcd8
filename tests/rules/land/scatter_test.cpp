#include "rules/land/scatter.h"

#include <gtest/gtest.h>

#include "rules/land/vegetation.h"

TEST(Scatter, repeats_itself_and_keeps_earlier_spots_when_there_are_more) {
	auto few = Scatter::placements("abc", 5, 40), many = Scatter::placements("abc", 300, 40);
	EXPECT_NEAR(std::atan2(few[0].pos.z, few[0].pos.x) + TAU, 61417 / 100002.0 * TAU, 1e-9);
	for (size_t i = 0; i < few.size(); i++) EXPECT_EQ(few[i].pos, many[i].pos);
	for (auto& spot : many) EXPECT_LE(glm::length(spot.pos), 40);

	auto clear = Scatter::outside_rect(many, {0, 0}, 9);
	EXPECT_LT(clear.size(), many.size());
	for (auto& spot : clear) EXPECT_TRUE(std::abs(spot.pos.x) >= 12 || std::abs(spot.pos.z) >= 12);
	EXPECT_EQ(Scatter::split_individual(many, 5).solo.size(), 60u);
}

TEST(Vegetation, grows_with_the_graphics_up_to_a_cap) {
	EXPECT_EQ(Vegetation::grass_count(2600, 2.6), 6760);
	EXPECT_EQ(Vegetation::grass_count(20000, 2.6), 30000);
	EXPECT_EQ(Vegetation::grass_count(-5), 0);
	EXPECT_EQ(Vegetation::flower_count(3000, 1.4), 0);
	EXPECT_EQ(Vegetation::flower_count(3000, 1.8), 75);
}
