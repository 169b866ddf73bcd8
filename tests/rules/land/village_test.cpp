#include "rules/land/village_buildings.h"
#include "rules/land/village_plan.h"

#include <gtest/gtest.h>

#include "core/random.h"

using namespace VillagePlan;

TEST(VillagePlan, fills_two_rings_of_houses_and_the_market) {
	Plan empty = plan({});
	ASSERT_EQ(empty.houses.size(), 11u);
	ASSERT_EQ(empty.stalls.size(), 6u);
	EXPECT_TRUE(empty.crates.empty());
	EXPECT_NEAR(empty.houses[0].x, 24.5, 0.01);
	EXPECT_NEAR(empty.stalls[0].x, 14.57, 0.01);
	EXPECT_NEAR(empty.stalls[0].z, 13.07, 0.01);
}

TEST(VillagePlan, keeps_everything_apart_and_off_the_roads) {
	Random            dice(7);
	std::vector<Vec2> roads = {{0, 1}, {0.6, -0.8}};
	Plan              busy  = plan(roads, &dice);
	EXPECT_GT(busy.crates.size(), 6u);
	for (size_t i = 0; i < busy.placed.size(); i++) {
		EXPECT_FALSE(on_road(busy.placed[i], roads));
		for (size_t j = i + 1; j < busy.placed.size(); j++) {
			auto a = busy.placed[i], b = busy.placed[j];
			EXPECT_GE(std::hypot(a.x - b.x, a.z - b.z), a.r + b.r - 1e-9);
		}
	}
}

TEST(VillageBuildings, let_one_walk_in_and_stand_by_the_villager) {
	for (auto& building : VillageBuildings::all()) {
		EXPECT_GE(building.clearance(building.npc_spot), 0.8) << building.id;
		EXPECT_TRUE(building.path_clear(building.npc_spot)) << building.id;
		EXPECT_FALSE(building.path_clear({building.w / 2, 0, 0})) << building.id;
		Vec3 plaza{0, 0, 6}, door = building.to_world(building.door_spot());
		EXPECT_LT(glm::length(door - plaza), glm::length(building.center - plaza)) << building.id;
	}
}
