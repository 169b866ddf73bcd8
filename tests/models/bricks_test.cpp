/*
 * Pins down the numbers and sharing rules that the model builders rely on: colours, variation by
 * key, materials, textures, mirrored pieces, mesh winding and the skyline. The tests that need
 * materials make their own Models, so caches and graphics settings do not pass from one test to
 * the next. Sharing is checked by comparing the returned handles: equal means the same material,
 * not one that merely looks alike. The geometry tests read points and indices directly and draw
 * nothing.
 */
#include <gtest/gtest.h>

#include "models/bricks/light_spots.h"
#include "models/bricks/natural_forms.h"
#include "models/bricks/palette.h"
#include "models/bricks/pieces.h"
#include "models/bricks/tex_variant.h"
#include "models/places/skyline.h"

namespace {

// Compares red, green and blue, but not alpha.
void expect_colour(const Colour& is, const Colour& should) {
	EXPECT_NEAR(is.r, should.r, 1e-6);
	EXPECT_NEAR(is.g, should.g, 1e-6);
	EXPECT_NEAR(is.b, should.b, 1e-6);
}

}  // namespace

TEST(Palette, calms_colours) {
	// Pure red comes out with brightness 0.96 and saturation 0.52, since 0.96 * (1 - 0.52) =
	// 0.4608. An accent keeps saturation 0.85, which gives 0.144.
	expect_colour(Palette::harmonize({1, 0, 0}), {0.96, 0.4608, 0.4608});
	expect_colour(Palette::accent({1, 0, 0}), {0.96, 0.144, 0.144});
	// Black has no hue to calm, but its brightness is still lifted to 0.06.
	expect_colour(Palette::harmonize({0, 0, 0}), {0.06, 0.06, 0.06});
}

TEST(TexVariant, differs_a_little_by_key) {
	// A fixed result for a fixed key: if the hash changed, every tinted thing would change its
	// look.
	EXPECT_NEAR(TexVariant::unit("abc", 1), 0.242915, 1e-6);
	Colour base{0.6, 0.5, 0.4};
	for (const char* key : {"town:3:-8:w", "town:3:-8:r", "heal:0:1:1:s", ""}) {
		Colour out = TexVariant::tint(base, key);
		// The base has brightness 0.6, so the tint may move it by 0.039 at most, to between 0.561
		// and 0.639. Saturation, 0.333 here, may move by 0.05. The empty key has to keep to the
		// same limits.
		EXPECT_LE(std::abs(to_hsv(out).v - 0.6), 0.6 * 0.065 + 1e-9) << key;
		EXPECT_LE(std::abs(to_hsv(out).s - to_hsv(base).s), 0.05 + 1e-9) << key;
	}
	EXPECT_NE(TexVariant::roughness(0.5, "a:w"), TexVariant::roughness(0.5, "a:r"));
}

TEST(Materials, are_shared_by_what_was_asked_for) {
	Models models;
	auto   red = models.mat({0.8, 0.2, 0.2}, 0.2);
	// Colours that differ by 0.0001 here still find the same cached material.
	EXPECT_EQ(red, models.mat({0.8001, 0.2, 0.2}, 0.2));
	// The lookup goes by the roughness asked for, not by the one that results: 0.2 is raised to
	// 0.55, yet asking for 0.55 gives another material.
	EXPECT_NE(red, models.mat({0.8, 0.2, 0.2}, 0.55)) << "the same in the end, but not asked for so";
	EXPECT_DOUBLE_EQ(red->roughness, 0.55);
	EXPECT_NE(models.emissive({1, 0, 0}), models.emissive({1, 0, 0}));
	models.clear_caches();
	EXPECT_NE(red, models.mat({0.8, 0.2, 0.2}, 0.2));
}

TEST(Materials, follow_the_graphics_level) {
	// The columns are light, tier, grain and triplanar. The last case shows that light wins over a
	// high tier.
	struct { bool light; int tier; bool grain, triplanar; } cases[] = {{false, 1, true, false}, {false, 2, true, true}, {true, 2, false, false}};
	for (auto [light, tier, grain, triplanar] : cases) {
		Models models;
		// Both settings have to be in place before mat(), which reads them while it makes the
		// material.
		models.light = light;
		models.tier  = tier;
		auto made    = models.mat({0.5, 0.5, 0.5}, 0.7, 0.9);
		EXPECT_DOUBLE_EQ(made->rim, 0.4);
		EXPECT_EQ(made->normal_texture != nullptr, grain);
		EXPECT_EQ(made->triplanar, triplanar);
		EXPECT_DOUBLE_EQ(made->metallic, 1);
		EXPECT_DOUBLE_EQ(made->roughness, 0.6);
	}
}

TEST(Textures, come_from_their_folder_only) {
	Models models(SOURCE_DIR);
	// A climbing path, an empty name, a missing picture, a subfolder and a name with its ending
	// must all give no texture. tex_mat must still return a material then, only without a picture.
	for (const char* name : {"../../build/x", "", "no_such_picture", "a/b", "grass.png"}) {
		EXPECT_FALSE(models.tex(name)) << name;
		EXPECT_FALSE(models.tex_mat(name, 2, {1, 0, 0})->albedo_texture) << name;
	}
	EXPECT_EQ(models.tex_mat_varied("plank", "house", 2), models.tex_mat_varied("plank", "house", 2));
	EXPECT_NE(models.tex_mat_varied("plank", "house", 2), models.tex_mat_varied("plank", "shed", 2));
}

TEST(Bricks, mirror_pairs_and_hang_them_on_joints) {
	constexpr Ink   OAK = ink({0.4, 0.3, 0.2}), SHINE = glow({1, 1, 0}, 2);
	// Positions are written in the space of the whole model, and add() makes them relative to the
	// joint: the box at 0.7 hangs 0.5 from the joint at 0.2, so it is at -0.5 on the left. The
	// root gets two joints and one ball, as the boxes go under the joints and the last ball
	// belongs to look 3.
	constexpr Piece WINGS[] = {
		{Joint, {},           {0.2, 1, 0}, {},          {},    Pair, "Wing"},
		{Box,   {1, 0.1, 0.5}, {0.7, 1, 0}, {0, 10, 20}, OAK,   Pair, "Wing"},
		{Ball,  {1, 1, 1},    {0, 0, 0},   {},          SHINE},
		{Ball,  {1, 1, 1},    {0, 2, 0},   {},          SHINE, Once, "", 3},
	};
	Models models;
	Node   root;
	Bricks(models, root).add(WINGS);
	ASSERT_EQ(root.children().size(), 3u) << "the last one is for another look";
	Node *left = root.child("WingL"), *right = root.child("WingR");
	ASSERT_TRUE(left && right);
	EXPECT_EQ(left->at(), (Vec3{-0.2, 1, 0}));
	EXPECT_NEAR(left->children()[0]->at().x, -0.5, 1e-12);
	// Mirroring across x keeps the turn about x and negates those about y and z.
	EXPECT_EQ(left->children()[0]->turn(), right->children()[0]->turn() * (Vec3{1, -1, -1}));
}

TEST(Bricks, chamfer_large_boxes) {
	// The bevel is 5% of x, the smallest side in each case: 1.5 gives 0.075. Below 1 there is
	// none, and it stops at 0.09, where 2 would have given 0.1.
	struct { Vec3 size; double bevel; } cases[] = {{{0.99, 5, 5}, 0}, {{1, 2, 3}, 0.05}, {{1.5, 2, 3}, 0.075}, {{2, 2, 2}, 0.09}};
	for (auto& [size, bevel] : cases) EXPECT_DOUBLE_EQ(auto_bevel(size), bevel) << size.x;
}

TEST(NaturalForms, have_no_holes) {
	struct { const char* what; Form form; } cases[] = {{"leaves", leaf_clump()}, {"fir", fir_tier()}, {"boulder", boulder()}, {"crystal", crystal_shard()}};
	for (auto& [what, form] : cases)
		for (auto mesh = form.mesh; mesh; mesh = mesh->coarse)
			for (size_t i = 0; i < mesh->triangles() * 3; i += 3) {
				// A mesh without indices lists its corners directly, three to a triangle.
				auto      at = [&](size_t k) { return mesh->points[mesh->indices.empty() ? i + k : mesh->indices[i + k]]; };
				// Front faces run clockwise, hence the order of the cross product. The sum of the
				// corners points from the origin to the triangle, so a negative dot product means
				// that it faces inward. This holds for forms built around their origin. The small
				// tolerance lets triangles of almost no area pass.
				glm::vec3 out = glm::cross(at(2) - at(0), at(1) - at(0));
				EXPECT_GE(glm::dot(out, at(0) + at(1) + at(2)), -1e-6) << what << " shows its back at triangle " << i / 3;
			}
}

TEST(LightSpots, share_their_material) {
	Models models;
	// The size is no part of the material, and strengths as close as 0.4177 and 0.418 fall
	// together.
	EXPECT_EQ(light_pool(models, 3, {1, 0.8, 0.5}, 0.4177)->material, light_pool(models, 4, {1, 0.8, 0.5}, 0.418)->material);
	EXPECT_NEAR(pool_strength(3.4, 22), 0.4177, 1e-4);
	EXPECT_DOUBLE_EQ(pool_strength(0, 5), 0.05);
	EXPECT_DOUBLE_EQ(pool_strength(99, 0.5), 0.85);
}

TEST(Skyline, is_a_closed_ring) {
	auto heights = skyline_heights(7, 4, 10, 5);
	ASSERT_EQ(heights.size(), 8u);
	for (double height : heights) EXPECT_TRUE(height >= 10 && height <= 15) << height;
	auto mesh = skyline_ring(heights, 100, {0.6, 0.7, 0.7})->form.mesh;
	// Eight heights with 3 points and 4 triangles each. The last column joins the first through
	// the indices; a doubled seam would make 27 points.
	EXPECT_EQ(mesh->points.size(), 24u);
	EXPECT_EQ(mesh->triangles(), 32u);
}
