#include "screens/overlays/skill_banner.h"

#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "rules/settings/platform.h"
#include "screens/overlays/fanfare_banner.h"

#include <gtest/gtest.h>

namespace {

struct Theatre {
	WallClock clock;
	Frame     frame{clock};
	Input     input;
	Window    window{input, {.headless = true}};
	Font      font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui        ui{window, input, font};
	Hardware  hardware;
	Platform  platform{Folders{}, hardware};
	SkillBanner   banner{ui, frame, platform};
	FanfareBanner fanfare{ui, frame, platform};

	Theatre() { clock.stop_at(0, 100'000'000); }
	void run(double seconds) {
		for (int i = 0; i < std::lround(seconds * 60); i++) {
			clock.advance(1 / 60.0);
			frame.run(1 / 60.0, {});
		}
	}
};

}  // namespace

TEST(SkillBanner, holds_its_breath_with_the_world_while_the_fanfare_goes_on) {
	Theatre t;
	t.banner.play("불꽃 베기");
	t.fanfare.play("레벨 업!  10", {"공격 10 → 12"});
	t.frame.time_scale(0.02);
	t.run(2.3);
	EXPECT_TRUE(t.banner.is_playing());
	EXPECT_TRUE(t.fanfare.is_playing());
	t.fanfare.play("레벨 업!  11", {});  // doesn't begin anew
	t.run(0.2);
	EXPECT_FALSE(t.fanfare.is_playing());
	t.frame.time_scale(1);
	t.run(0.9);
	EXPECT_FALSE(t.banner.is_playing());
}

TEST(SkillBanner, charges_before_the_ultimate) {
	Theatre t;
	t.banner.play_ultimate("필살! 그림자 연격");
	t.run(1.7);
	EXPECT_TRUE(t.banner.is_playing());
	t.run(0.1);
	EXPECT_FALSE(t.banner.is_playing());
}
