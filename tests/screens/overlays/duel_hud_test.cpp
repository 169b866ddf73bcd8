#include "../hud_alone.h"

#include "screens/overlays/duel_hud.h"
#include "screens/widgets/ui_tokens.h"

#include <gtest/gtest.h>

TEST(DuelHud, counts_rounds_and_colours_bars) {
	struct { int won, need; const char* dots; } cases[] = {{1, 2, "●○"}, {3, 2, "●●"}, {0, 0, "○"}};
	for (auto& c : cases) EXPECT_EQ(DuelHud::round_dots(c.won, c.need), c.dots);
	struct { double share; Colour colour; } bars[] = {{1, Tok::GOOD}, {0.5, Tok::BAR_EXP}, {0, Tok::BAR_HP_LOW}, {-3, Tok::BAR_HP_LOW}};
	for (auto& c : bars) EXPECT_NEAR(DuelHud::bar_color(c.share).r, c.colour.r, 1e-9) << c.share;
}

TEST(DuelHud, shows_the_last_cheer_to_its_end) {
	HudAlone h;
	DuelHud  bars(h.ui);
	bars.begin({"나"}, {"너"});
	bars.show_ko(true);
	bars.close();
	bars.tick(1.5);
	EXPECT_TRUE(bars.shown());
	bars.tick(0.2);
	EXPECT_FALSE(bars.shown());

	bars.begin({"나"}, {"너"});
	bars.show_ko(false);
	bars.close();
	bars.begin({"나"}, {"그"});  // another one
	bars.tick(5);
	EXPECT_TRUE(bars.shown());
	bars.close();
	EXPECT_FALSE(bars.shown());
}

// Nothing of the HUD lies under the bars, on any screen.
TEST(DuelHud, has_the_top_to_itself) {
	for (Vec2 size : {Vec2{1280, 720}, Vec2{1920, 1080}, Vec2{800, 600}, Vec2{844, 390}}) {
		HudAlone h(size);
		h.game.platform.mobile = size.y < 400;
		h.hud->set_notice("결투 중! 아주긴이름을가진친구  —  [N] 그만하기");
		h.hud->make_room(DuelHud::ROOM);
		h.run();
		for (auto& part : h.hud_layer()->children()) {
			if (!part->visible || part->rect().empty() || part->rect().size.x >= size.x) continue;
			EXPECT_GE(part->rect().top(), DuelHud::ROOM) << part->name << " at " << size.x;
		}
	}
}
