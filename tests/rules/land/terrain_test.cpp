#include "rules/land/terrain.h"
#include "rules/land/terrain_chunk.h"
#include "rules/movement/swim.h"

#include <gtest/gtest.h>

TEST(Terrain, is_dry_and_gentle_at_home_and_wild_beyond) {
	Terrain ground;
	int     sea = 0, land = 0, mountain = 0;
	for (double x = -6000; x <= 6000; x += 97)
		for (double z = -6000; z <= 6000; z += 97) {
			double y = ground.raw_height(x, z);
			if (std::hypot(x, z) < 420) { EXPECT_GE(y, 0.6) << x << " " << z; }
			(y < Terrain::WATER_Y ? sea : y > Terrain::MOUNTAIN_Y ? mountain : land)++;
		}
	int all = sea + land + mountain;
	EXPECT_GT(sea, all / 20);
	EXPECT_GT(land, all / 2);
	EXPECT_GT(mountain, all / 100);
}

TEST(Terrain, levels_the_ground_under_flats) {
	Terrain ground;
	double  wild = ground.height(1000, 0);
	ground.register_flat("first", {1000, 0, 0}, 30, 7, 20);
	ground.register_flat("second", {1080, 0, 0}, 30, 9, 20);
	EXPECT_EQ(ground.height(1030, 0), 7);
	EXPECT_EQ(ground.height(950, 0), ground.raw_height(950, 0));

	// Half-way between two flats both pull equally strongly. The one that was registered first wins, even after it was
	// registered once more.
	double between = ground.height(1040, 0), raw = ground.raw_height(1040, 0);
	EXPECT_DOUBLE_EQ(between, blend(raw, 7, 0.5));
	EXPECT_DOUBLE_EQ(ground.levelled(1040, 0), 0.5);
	ground.register_flat("first", {1000, 0, 0}, 30, 8, 20);
	EXPECT_DOUBLE_EQ(ground.height(1040, 0), blend(raw, 8, 0.5));
	EXPECT_EQ(ground.flat_count(), 2u);

	ground.register_flat("first", {3000, 0, 0}, 30, 8, 20);  // moved away
	EXPECT_EQ(ground.height(1000, 0), wild);
	EXPECT_EQ(ground.height(3000, 0), 8);
}

TEST(Terrain, digs_ponds_deep_enough_to_swim_in) {
	Terrain ground;
	ground.register_flat("lake", {200, 0, 100}, 44, 4, 26, 12.5);
	const struct { double east, south; bool wet; } spots[] = {{0, 0, true}, {-11, 0, true}, {0, 11.5, true}, {13, 0, false}, {0, 16, false}, {-17, 0, false}};
	for (auto [east, south, wet] : spots) {
		const double x = 200 + east, z = 100 + south;
		EXPECT_EQ(ground.is_water(x, z), wet) << east << " " << south;
		if (!wet) { EXPECT_EQ(ground.height(x, z), 4) << east << " " << south; }
	}
	EXPECT_TRUE(Swim::deep_enough(ground.depth(200, 100)));
	EXPECT_EQ(ground.water(200, 100), 4 - Terrain::POND_DOWN);
	EXPECT_EQ(ground.water(300, 100), Terrain::WATER_Y);
}

TEST(TerrainChunk, meets_its_neighbour_and_shows_its_front_to_the_sky) {
	auto hills = [](double x, double z) { return std::sin(x * 0.1) + std::cos(z * 0.07); };
	TerrainChunk::Heights west({0, 0}, 24), east({1, 0}, 24);
	while (!west.done()) west.sample(hills, 8);
	east.sample(hills);
	for (int row = 0; row <= 24; row++) EXPECT_EQ(west.y[row * 25 + 24], east.y[row * 25]);

	auto  mesh = TerrainChunk::mesh(west, Terrain::WATER_Y);
	auto& v    = mesh.points;
	EXPECT_EQ(mesh.indices.size(), 24u * 24 * 6);
	for (size_t i = 0; i < mesh.indices.size(); i += 3) {
		auto a = v[mesh.indices[i]], b = v[mesh.indices[i + 1]], c = v[mesh.indices[i + 2]];
		EXPECT_LT(glm::cross(b - a, c - a).y, 0);  // clockwise from above
	}
}

TEST(TerrainChunk, is_thinned_without_holes_and_only_where_it_is_even) {
	TerrainChunk::Heights heights({0, 0}, 48);
	heights.sample([](double x, double z) { return x < 60 ? 0 : 3 * std::sin((x - 60) / 9) * std::cos(z / 7); });  // a plain before hills
	const TerrainChunk::Mesh whole = TerrainChunk::mesh(heights, -50);
	auto walked = [&](float x, float z) {  // the height on the triangles on which players walk
		size_t i = size_t(x / 2.5f), j = size_t(z / 2.5f), at = j * 49 + i;
		float  u = x / 2.5f - float(i), v = z / 2.5f - float(j), b = heights.y[at + 1], c = heights.y[at + 49];
		return u + v < 1 ? heights.y[at] * (1 - u - v) + b * u + c * v : heights.y[at + 50] * (u + v - 1) + b * (1 - v) + c * (1 - u);
	};
	size_t before = whole.indices.size();
	for (double height : {0.02, 0.2, 0.8}) {
		const TerrainChunk::Mesh thin = TerrainChunk::thinned(whole, 48, {height, 1});
		EXPECT_LT(thin.indices.size(), before * 0.85) << height;
		before = thin.indices.size();
		double area = 0, off = 0;
		for (size_t i = 0; i < thin.indices.size(); i += 3) {
			glm::vec3 a = thin.points[thin.indices[i]], b = thin.points[thin.indices[i + 1]], c = thin.points[thin.indices[i + 2]], middle = (a + b + c) / 3.f;
			double    covers = ((b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x)) / 2.0;
			EXPECT_GE(covers, 0) << "faces down";
			area += covers;
			if (covers > 0) off = std::max(off, double(std::abs(middle.y - walked(middle.x, middle.z))));
		}
		EXPECT_NEAR(area, 120 * 120, 0.1) << height;
		EXPECT_LT(off, 2 * height) << height;
	}
}

TEST(TerrainChunk, is_as_steep_at_its_border_as_inside) {
	TerrainChunk::Heights slope({0, 0}, 24);
	slope.sample([](double x, double z) { return 0.5 * x - 0.25 * z; });
	for (auto& normal : TerrainChunk::mesh(slope, Terrain::WATER_Y).normals) EXPECT_LT(glm::distance(normal, glm::normalize(glm::vec3(-0.5, 1, 0.25))), 1e-4);
}

TEST(TerrainChunk, colours_by_height_and_snows_from_the_top) {
	using namespace TerrainChunk;
	EXPECT_EQ(color_for(-1.2, 2.0, -1.2), (Colour{0.78, 0.72, 0.52}));  // sand lies even on steep shores
	EXPECT_EQ(color_for(3, 0, -1.2), (Colour{0.52, 0.68, 0.4}));
	EXPECT_EQ(snow_line_y(0.5), 15);
	EXPECT_EQ(snow_amount(40, 0.2, 32), 1);
	EXPECT_EQ(snow_amount(20, 0.2, 32), 0);
	EXPECT_EQ(snow_amount(40, 1.4, 32), 0);  // slides off cliffs
}
