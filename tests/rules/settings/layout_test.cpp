#include <gtest/gtest.h>
#include "rules/settings/graphics_presets.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/screen_layout.h"

static void expect_rect(const Rect& is, const Rect& wanted, const char* what) {
	EXPECT_NEAR(is.at.x, wanted.at.x, 0.01) << what;
	EXPECT_NEAR(is.at.y, wanted.at.y, 0.01) << what;
	EXPECT_NEAR(is.size.x, wanted.size.x, 0.01) << what;
	EXPECT_NEAR(is.size.y, wanted.size.y, 0.01) << what;
}

TEST(ScreenLayout, fits_every_screen) {
	struct { Vec2 screen; Rect panel, tutorial, dialog; } cases[] = {
		{{1280, 720}, {304, 90, 672, 540}, {340, 150, 600, 420}, {12, 461.2, 1256, 115.2}},
		{{640, 360},  {12, 28.8, 616, 319.2}, {20, 12, 600, 336}, {12, 165.94, 616, 72}},
		{{200, 150},  {12, 0, 280, 220}, {0, 0, 260, 160}, {0, 0, 200, 48}},
		{{0, 720},    {300, 70, 672, 540}, {340, 150, 600, 420}, {120, 500, 1040, 90}},
	};
	for (const auto& c : cases) {
		expect_rect(ScreenLayout::panel_rect(c.screen), c.panel, "panel");
		expect_rect(ScreenLayout::tutorial_rect(c.screen), c.tutorial, "tutorial");
		expect_rect(ScreenLayout::dialog_rect(c.screen), c.dialog, "dialog");
	}
}

TEST(ScreenLayout, scales_within_bounds) {
	struct { Vec2 screen; double scale; } cases[] = {{{1280, 720}, 1}, {{1920, 1080}, 1.5}, {{2560, 1440}, 1.6}, {{800, 600}, 0.75}, {{0, 720}, 1}};
	for (const auto& c : cases) EXPECT_DOUBLE_EQ(ScreenLayout::ui_scale(c.screen), c.scale);
}

TEST(ScreenLayout, stick_has_a_dead_middle_and_a_rim) {
	const Vec2 centre{100, 100};
	EXPECT_EQ(ScreenLayout::stick_vector(centre, {110, 100}), Vec2(0, 0));
	EXPECT_NEAR(ScreenLayout::stick_vector(centre, {153.5, 100}).x, 0.502, 0.001);
	EXPECT_NEAR(ScreenLayout::stick_vector(centre, {100, -100}).y, -1, 1e-9);
	EXPECT_NEAR(ScreenLayout::stick_knob(centre, {300, 100}).x, 192, 1e-9);
}

TEST(HudLayout, mission_panel_gives_way_to_the_status_column) {
	const Vec2 screen{1280, 720};
	expect_rect(HudLayout::mission_rect(screen, {}, 1, 499, 76), {14, 513, 420, 76}, "below");
	expect_rect(HudLayout::mission_rect(screen, {}, 1, 500, 76), {328, 513, 420, 76}, "beside");
}

TEST(HudLayout, keeps_the_first_lines) {
	EXPECT_EQ(HudLayout::clamp_lines("가\n나\n다\n라\n마", 2), "가\n나…");
	EXPECT_EQ(HudLayout::clamp_lines("가\n\n나", 2), "가\n\n나");
	EXPECT_EQ(HudLayout::clamp_lines("가", 0), "");
}

TEST(GraphicsPresets, ladder_goes_round) {
	struct { int step; const char* name; bool light; int tier; } cases[] = {
		{0, "아주 가볍게", true, 0}, {1, "가볍게", false, 0}, {2, "보통", false, 1}, {3, "예쁘게", false, 2}, {5, "가볍게", false, 0}, {-1, "예쁘게", false, 2}};
	for (const auto& c : cases) {
		EXPECT_EQ(GraphicsPresets::ladder_name(c.step), c.name);
		EXPECT_EQ(GraphicsPresets::ladder_at(c.step).light, c.light) << c.step;
		EXPECT_EQ(GraphicsPresets::ladder_at(c.step).tier, c.tier) << c.step;
	}
	EXPECT_EQ(GraphicsPresets::ladder_index({false, 7}), 3);
	EXPECT_EQ(GraphicsPresets::preset(false, 5), GraphicsPresets::preset(false, 2));
	EXPECT_EQ(GraphicsPresets::preset(true, 2), GraphicsPresets::preset(true, 0));
}
