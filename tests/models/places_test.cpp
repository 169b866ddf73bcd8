#include <gtest/gtest.h>

#include "core/random.h"
#include "models/places/dungeon_kit.h"
#include "models/places/furniture.h"
#include "models/places/house.h"
#include "models/places/plants.h"
#include "models/places/props.h"

namespace {

// How many random numbers a model takes from its caller's generator. If that changes, everything that is built after it
// changes, too.
template <class Build>
int draws(int64_t seed, Build build) {
	Random used(seed), fresh(seed);
	build(used);
	uint32_t next = used.bits();
	for (int count = 0; count < 100000; count++)
		if (fresh.bits() == next) return count;
	return -1;
}

}  // namespace

TEST(Places, draw_as_often_as_promised) {
	Models full, light;
	light.light = true;
	Colour green{0.3, 0.5, 0.25};
	for (int64_t seed : {1, 2, 3, 4, 5}) {
		EXPECT_EQ(draws(seed, [&](Random& r) { house(light, r); }), 8);
		int rich = draws(seed, [&](Random& r) { house(full, r, "k"); });
		EXPECT_TRUE(rich == 10 || rich == 14) << rich;
		EXPECT_EQ(draws(seed, [&](Random& r) { grass_field(full, {}, 5, 40, r, green, nullptr, [](double x, double) { return x > 0; }); }), 280);
		EXPECT_EQ(draws(seed, [&](Random& r) { flower_field(full, {}, 5, 9, r, {green}); }), 36);
		EXPECT_EQ(draws(seed, [&](Random& r) { reeds(full, r, 4); }), 20);
		EXPECT_EQ(draws(seed, [&](Random& r) { minecart(full, r); }), 13);
		EXPECT_EQ(draws(seed, [&](Random& r) { mushroom(full, r, green); }), 1);
		EXPECT_EQ(draws(seed, [&](Random& r) { stump(full, r); }), 2);
		EXPECT_EQ(draws(seed, [&](Random& r) { mine_support(full, r); }), 1);

		size_t parts = 0;
		int    taken = draws(seed, [&](Random& r) { parts = tree(full, r, green, true)->children().size(); });
		EXPECT_EQ(taken, 4 + 3 * (int(parts) - 1));
		taken = draws(seed, [&](Random& r) { parts = rock(full, r, green)->children().size(); });
		EXPECT_EQ(taken, 2 + 10 * int(parts));
		taken = draws(seed, [&](Random& r) { parts = bush(full, r, green)->children().size(); });
		EXPECT_EQ(taken, 2 + 5 * int(parts));
		taken = draws(seed, [&](Random& r) { parts = crystal(full, r)->children().size(); });
		EXPECT_EQ(taken, 1 + 7 * int(parts));
	}
}

TEST(Plants, stand_on_the_ground_they_are_given) {
	Models models;
	auto   spots  = Scatter::placements("wood", 5, 20);
	auto   hill   = [](double x, double) { return 10 + x * 0.1; };
	auto   batch  = tree_batch(models, spots, {0.3, 0.5, 0.25}, false, 600, hill);
	auto&  trunks = *batch->find_as<BatchNode>("trunks");
	ASSERT_EQ(trunks.instances().size(), 5u);
	EXPECT_EQ(batch->find_as<BatchNode>("leaves")->instances().size(), 20u);
	EXPECT_FALSE(tree_batch(models, spots, {}, true)->find("leaves"));
	auto solid = trunk_colliders(spots, hill);
	for (size_t i = 0; i < spots.size(); i++) {
		double ground = hill(spots[i].pos.x, 0);
		EXPECT_NEAR(trunks.instances()[i].place()[3].y, ground + 3 * spots[i].scale, 1e-4);
		EXPECT_NEAR(solid->colliders()[i].at.y - solid->colliders()[i].size.y / 2, ground, 1e-9);
	}
	EXPECT_TRUE(flower_field(models, {}, 5, 9, *std::make_unique<Random>(1), {})->children().empty());
}

TEST(DungeonKit, ramps_lead_from_floor_to_floor) {
	for (double rise : {0.0, 1.0, 3.0}) {
		auto   body = ramp(6, 3, rise, std::make_shared<Material>(), Vec3{0});
		auto&  box  = body->colliders()[0];
		for (int end : {-1, 1}) {
			Vec3 edge = box.at + turn_matrix(box.turn) * Vec3{end * box.size.x / 2, box.size.y / 2, 0};
			EXPECT_NEAR(edge.x, end * 3.0, 1e-9) << rise;
			EXPECT_NEAR(edge.y, end < 0 ? 0 : rise, 1e-9) << rise;
		}
	}
}

TEST(Furniture, fits_its_cell) {
	Models models;
	for (std::string shape : {"bed", "table", "chair", "chest", "stove", "rug", "lamp", "pot", "painting", "fence", "stairs", "banner", "torch", "no such thing"}) {
		Bounds all = furniture(models, shape, {0.6, 0.4, 0.2})->bounds();
		EXPECT_GT(all.low.y, -0.51) << shape;
		EXPECT_LT(all.high.y, 0.62) << shape;
		EXPECT_LT(std::max(-all.low.z, all.high.z), 0.52) << shape;
	}
	EXPECT_EQ(furniture_collision("rug").size, Vec3{1});
	EXPECT_EQ(furniture_collision("fence").size, (Vec3{0.98, 0.95, 0.16}));
}
