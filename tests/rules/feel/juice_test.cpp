#include "rules/feel/juice.h"

#include <gtest/gtest.h>

TEST(Juice, stops_the_world_as_long_as_the_setting_and_the_others_allow) {
	struct { const char* kind; double level; bool online; int frames; } cases[] = {
		{"hit", 1, false, 3},  {"hit", 0.6, false, 2}, {"skill", 0.3, false, 2}, {"ult", 0.6, false, 7}, {"ult", 0.6, true, 5},
		{"boss", 1, true, 8},  {"boss", 1, false, 12}, {"boss", 0, false, 0},    {"sneeze", 1, false, 0},
	};
	for (auto& c : cases) EXPECT_EQ(Juice::hitstop_frames(c.kind, c.level, c.online), c.frames) << c.kind;
	EXPECT_TRUE(Juice::hitstop_allowed(10.0, 9.9, 0.05));
	EXPECT_FALSE(Juice::hitstop_allowed(10.0, 9.95, 0.05));
	EXPECT_EQ(Juice::stronger("crit", "kill"), "crit");
	EXPECT_NEAR(Juice::slowmo_scale("ult", 0.6), 0.61, 1e-9);
	EXPECT_EQ(Juice::slowmo_sec("boss", 1, true), 0.22);
}

TEST(Juice, ducks_down_holds_and_rises_and_goes_on_from_a_dip_that_sounds) {
	struct { double at, db; } cases[] = {{-1, 0}, {0.005, -1.5}, {0.02, -3}, {0.09, -1.2}, {0.13, 0}, {9, 0}};
	for (auto [at, db] : cases) EXPECT_NEAR(Juice::duck_db("hit", at), db, 1e-9) << at;
	EXPECT_NEAR(Juice::duck_resume_sec("hit", -12), 0.01, 1e-9);
	EXPECT_NEAR(Juice::duck_resume_sec("ult", -6), 0.015, 1e-9);
	EXPECT_EQ(Juice::duck_total("sneeze"), 0);
}

TEST(Juice, remembers_a_press_for_a_quarter_of_a_second_and_warns_of_low_health) {
	struct { int64_t pressed, now; bool buffered; } presses[] = {{-1, 100, false}, {0, 250, true}, {0, 251, false}, {300, 200, false}};
	for (auto& p : presses) EXPECT_EQ(Juice::buffered(p.pressed, p.now), p.buffered);
	EXPECT_NEAR(Juice::low_hp_vignette(0.2), 0.21, 1e-9);
	EXPECT_NEAR(Juice::low_hp_pulse(0.15, 0.3), 0.2625, 1e-9);
	EXPECT_NEAR(Juice::low_hp_pulse(0, 0.3), 0.5, 1e-9);
	EXPECT_NEAR(Juice::jitter_x(1), -0.1316, 1e-4);
	EXPECT_NEAR(Juice::lag_toward(0.8, 0.5, 0.1), 0.72, 1e-9);
	EXPECT_EQ(Juice::fov_decay(0.011, 1 / 60.0), 0);
}
