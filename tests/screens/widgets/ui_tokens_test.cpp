#include "screens/widgets/ui_tokens.h"

#include <gtest/gtest.h>

TEST(UiTokens, keeps_every_ink_readable_before_a_bright_sky) {
	for (auto& ink : {Tok::INK_TITLE, Tok::INK_BODY, Tok::INK_SUB, Tok::ACCENT, Tok::WARN, Tok::GOOD}) EXPECT_TRUE(Tok::readable(ink));
	EXPECT_FALSE(Tok::readable(Tok::INK_OFF));
	EXPECT_NEAR(Tok::contrast(Tok::INK_BODY, Tok::plate_over_sky()), 8.70, 0.01);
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
