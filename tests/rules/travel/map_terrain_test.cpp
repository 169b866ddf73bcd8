#include "rules/travel/map_terrain.h"

#include "rules/land/terrain.h"

#include <gtest/gtest.h>

static const Colour& ground(std::string_view name) {
	for (auto& one : MapTerrain::legend())
		if (one.name == name) return one.colour;
	static const Colour NONE{0, 0, 0};
	return NONE;
}

TEST(MapTerrain, colours_the_land_by_its_height) {
	struct { double height, slope, snow; const char* looks; } cases[] = {
		{-1.7, 0, 32, "호수·강"}, {-3.8, 0, 32, "바다"}, {-0.2, 0, 32, "모래"}, {0, 0, 32, "들판"}, {0, 1, 32, "언덕"}, {14, 0, 32, "언덕"},
		{26, 0, 33, "산"}, {33, 0, 32, "눈"}, {0, 0, -2, "눈"},
	};
	for (auto& [height, slope, snow, looks] : cases) EXPECT_EQ(MapTerrain::colour_of(height, slope, snow), ground(looks)) << height << " m";
}

static Colour pixel(const std::vector<uint8_t>& pixels, int side, int x, int y) {
	const uint8_t* at = &pixels[size_t(y * side + x) * 4];
	return {at[0] / 255.0, at[1] / 255.0, at[2] / 255.0};
}

static bool alike(const Colour& a, const Colour& b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.02; }

TEST(MapTerrain, bakes_row_by_row_with_north_on_top) {
	// Sea in the north-east, and a single wet sample in the south-west.
	auto land = [](double x, double z) { return (x > 0 && z < 0) || (x == -40 && z == 40) ? -20.0 : 2.0; };
	WallClock clock;
	clock.stop();
	MapTerrain::Baking baking({-60, -60, 120, 120}, 13, 32, land);
	for (int row = 1; row < 13; row++) EXPECT_FALSE(baking.step(0, clock)) << row;
	EXPECT_TRUE(baking.step(0, clock));
	auto pixels = baking.pixels();
	EXPECT_TRUE(alike(pixel(pixels, 13, 0, 0), ground("들판")));
	EXPECT_FALSE(alike(pixel(pixels, 13, 2, 10), ground("들판")));  // with 10 m between two samples, a single pond is drawn

	// With 20 m between them, single wet samples are left out, and only the sea is drawn.
	MapTerrain::Baking coarse({-120, -120, 240, 240}, 13, 32, land);
	EXPECT_TRUE(coarse.step(1, clock));
	pixels = coarse.pixels();
	EXPECT_TRUE(alike(pixel(pixels, 13, 4, 8), ground("들판")));
	EXPECT_GT(pixel(pixels, 13, 12, 0).b, pixel(pixels, 13, 12, 0).r + 0.3);
}

TEST(MapTerrain, keeps_a_picture_while_it_serves) {
	Rect seen{0, 0, 100, 50}, baked = MapTerrain::with_rim(seen);
	EXPECT_EQ(baked, Rect(-35, -17.5, 170, 85));
	struct { Rect seen; bool good; } cases[] = {
		{seen, true}, {{34, 17, 100, 50}, true}, {{36, 0, 100, 50}, false}, {{10, 5, 100 / 1.6, 50 / 1.6}, true}, {{10, 5, 100 / 1.8, 50 / 1.8}, false}, {{-40, -20, 200, 100}, false},
	};
	for (auto& [now, good] : cases) EXPECT_EQ(MapTerrain::still_good(baked, now), good) << now.at.x;
}
