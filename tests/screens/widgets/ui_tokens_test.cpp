#include "screens/widgets/ui_tokens.h"

#include <gtest/gtest.h>

#include <cmath>

// The web's rule for readability: 4.5 and more can be read by nearly everybody.
static double contrast(const Colour& a, const Colour& b) {
	auto light = [](const Colour& colour) {
		auto linear = [](double c) { return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4); };
		return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
	};
	return (std::max(light(a), light(b)) + 0.05) / (std::min(light(a), light(b)) + 0.05);
}

TEST(UiTokens, keeps_every_ink_readable_before_a_bright_sky) {
	const Colour brightest_sky{0.686, 0.78, 0.867}, plate = brightest_sky.mixed(Tok::BG_PLATE, Tok::BG_PLATE.a);
	for (auto& ink : {Tok::INK_TITLE, Tok::INK_BODY, Tok::INK_SUB, Tok::ACCENT, Tok::WARN, Tok::GOOD}) EXPECT_GE(contrast(ink, plate), 4.5);
	EXPECT_LT(contrast(Tok::INK_OFF, plate), 4.5);
	EXPECT_NEAR(contrast(Tok::INK_BODY, plate), 8.70, 0.01);
}

TEST(UiTokens, steps_through_the_sizes_that_stay_crisp) {
	struct { int px, below, outline; } cases[] = {{11, 11, 3}, {14, 11, 4}, {22, 14, 6}, {28, 22, 8}, {44, 28, 12}};
	for (auto& c : cases) {
		EXPECT_EQ(Tok::step_down(c.px), c.below);
		EXPECT_EQ(Tok::outline_px(c.px), c.outline);
	}
	EXPECT_EQ(Tok::font_px(14, 1.75), 28);
	EXPECT_EQ(Tok::font_px(14, 1.7), 14);
}
