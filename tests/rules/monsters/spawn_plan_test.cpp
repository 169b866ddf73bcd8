#include "rules/monsters/spawn_plan.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

TEST(SpawnPlan, fills_a_zone_by_its_size) {
	struct { double radius; int species; bool light; int want, count; } cases[] = {
		{20, 3, false, 0, 13}, {40, 3, false, 0, 32}, {5, 3, false, 0, 3},   {20, 3, true, 0, 9},
		{30, 3, true, 0, 21},  {20, 3, false, 50, 32}, {20, 40, false, 50, 40}, {20, 3, false, 1, 1}};
	for (auto& c : cases) EXPECT_EQ(SpawnPlan::target_count(c.radius, c.species, c.light, c.want), c.count) << c.radius << " " << c.want;
}

TEST(SpawnPlan, packs_hold_four_at_most_and_every_species) {
	struct { int count, species; std::vector<int> sizes; } cases[] = {{10, 2, {3, 3, 4}}, {3, 5, {1, 1, 1}}, {8, 1, {4, 4}}, {0, 0, {1}}, {13, 3, {3, 3, 3, 4}}};
	for (auto& c : cases) {
		auto sizes = SpawnPlan::pack_sizes("field", c.count, c.species);
		std::sort(sizes.begin(), sizes.end());
		EXPECT_EQ(sizes, c.sizes) << c.count;
	}
}

TEST(SpawnPlan, keeps_packs_apart_and_the_entrance_clear) {
	for (std::string zone : {"field", "forest", "mine", "잿더미"}) {
		Vec2 gate  = SpawnPlan::entrance({0, 0, 100}, 40, 3);
		auto spots = SpawnPlan::pack_spots(zone, 40, 8, gate);
		ASSERT_EQ(spots.size(), 8u);
		EXPECT_EQ(gate, (Vec2{0, -43}));
		for (size_t i = 0; i < spots.size(); i++) {
			EXPECT_GE(glm::distance(spots[i], gate), SpawnPlan::ENTRANCE_SAFE - 1e-9) << zone;
			EXPECT_LE(glm::length(spots[i]), 37 + 1e-9) << zone;
			EXPECT_LE(glm::distance(spots[i ? i - 1 : 0], gate), glm::distance(spots[i], gate)) << "the mildest first";
			for (size_t k = 0; k < i; k++) EXPECT_GT(glm::distance(spots[i], spots[k]), 4) << zone;
		}
	}
	EXPECT_EQ(SpawnPlan::member_offset("field", 3, 0, 4), Vec2{0});
	for (int member = 1; member < 4; member++) {
		double far = glm::length(SpawnPlan::member_offset("field", 3, member, 4));
		EXPECT_TRUE(far >= 1.43 && far <= 2.6) << far;
	}
}

TEST(SpawnPlan, brings_the_slain_back_away_from_the_player) {
	Vec3 zone{100, 7, -50};
	for (int life = 1; life <= 50; life++)
		for (Vec3 player : {zone, zone + Vec3{30, 0, 0}, zone + Vec3{300, 0, 0}}) {
			Vec3 spot = SpawnPlan::respawn_spot("field", 2, life, player, zone, 35);
			EXPECT_LE(flat_distance(spot, zone), 33 + 1e-9);
			EXPECT_GE(flat_distance(spot, player), 12 - 1e-9);
			EXPECT_EQ(spot.y, 7);
		}
}

TEST(SpawnPlan, wakes_the_near_and_lets_a_few_glitter) {
	struct { double distance; int awake, most; bool wakes; } cases[] = {{70, 0, 28, true}, {70.1, 0, 28, false}, {5, 28, 28, false}, {5, 0, 0, true}, {5, 1, 0, false}};
	for (auto& c : cases) EXPECT_EQ(SpawnPlan::should_wake(c.distance, c.awake, c.most), c.wakes) << c.distance;
	int rare = 0;
	for (int day = 0; day < 400; day++)
		for (int slot = 0; slot < 20; slot++) rare += SpawnPlan::is_rare("field", day, slot);
	EXPECT_NEAR(rare / 8000.0, SpawnPlan::RARE_CHANCE, 0.02);
}
