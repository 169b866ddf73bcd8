#include "models/items/icons.h"

#include "rules/character/buffs.h"

#include <gtest/gtest.h>

TEST(Icons, find_a_picture_for_everything_and_nothing_for_nonsense) {
	Icons icons(PACKAGE_DIR);
	EXPECT_EQ(Icons::glyph_kinds().size(), 33u);

	struct { const char* type; const char* glyph; } types[] = {
		{"weapon", "weapon"}, {"staff", "weapon"}, {"boots", "armor"}, {"crop", "seed"}, {"fish", "fish"}, {"tool", "material"}, {"", "material"}};
	for (auto [type, glyph] : types) {
		Item item;
		item.type = type;
		EXPECT_EQ(icons.item_icon("nobody_painted_this", item, 32), icons.glyph(glyph, 32)) << type;
	}
	EXPECT_FALSE(icons.item_icon("", {}));
	EXPECT_EQ(icons.item_icon("../../ui/appicon", {}), icons.glyph("material")) << "no way out of the folder";

	EXPECT_EQ(icons.panel_icon("stallmine", 24), icons.glyph("buff_gold", 24));
	EXPECT_FALSE(icons.panel_icon("weapon"));  // there is a small picture of this name, but no window
	EXPECT_EQ(icons.buff_icon("strength", 24), icons.glyph("buff_atk", 24));
	EXPECT_EQ(icons.buff_icon("upset", 24), icons.glyph("buff_bad", 24));
	EXPECT_EQ(icons.buff_icon("???", 24), icons.glyph("magic", 24));
}

TEST(Icons, stay_pixels_at_any_size) {
	Icons icons(PACKAGE_DIR);
	EXPECT_EQ(icons.glyph("heart", 8)->width, 16);
	EXPECT_EQ(icons.glyph("heart", 1000)->width, 256);
	auto small = icons.glyph("star", 16), large = icons.glyph("star", 48);
	for (int y = 0; y < 48; y++)
		for (int x = 0; x < 48; x++) ASSERT_EQ(large->get(x, y), small->get(x / 3, y / 3));
}

TEST(Icons, colour_the_grades) {
	struct { int grade, ring; } cases[] = {{-5, 0}, {3, 0}, {4, 2}, {7, 2}, {8, 3}, {99, 3}};
	for (auto [grade, ring] : cases) EXPECT_EQ(Icons::grade_ring(grade), ring) << grade;
	EXPECT_EQ(Icons::grade_color(-5), Icons::grade_color(1));
	EXPECT_EQ(Icons::grade_color(15), Icons::grade_color(10));
	EXPECT_NE(Icons::grade_color(9), Icons::grade_color(10));
}
