#include "rules/movement/cam_rig.h"
#include "rules/movement/dodge.h"
#include "rules/movement/locomotion.h"
#include "rules/movement/mount.h"
#include "rules/movement/swim.h"

#include <gtest/gtest.h>

TEST(Locomotion, jumps_fall_faster_than_they_rise) {
	EXPECT_EQ(Locomotion::gravity_scale(0, false), Locomotion::CUT_MULT);  // standing still in the air counts as rising
	EXPECT_EQ(Locomotion::gravity_scale(2), Locomotion::RISE_MULT);
	EXPECT_EQ(Locomotion::gravity_scale(-0.1), Locomotion::FALL_MULT);

	auto held = Locomotion::simulate_jump(), hop = Locomotion::simulate_jump(false);
	EXPECT_NEAR(held.peak, 1.36, 0.01);
	EXPECT_NEAR(held.rise, 0.34, 0.01);
	EXPECT_NEAR(held.air, 0.63, 0.01);
	EXPECT_NEAR(hop.peak, 0.71, 0.01);
	EXPECT_NEAR(hop.air, 0.39, 0.01);
}

TEST(Locomotion, forgives_a_jump_pressed_too_late_or_too_soon) {
	EXPECT_TRUE(Locomotion::can_jump(false, 0.1));
	EXPECT_FALSE(Locomotion::can_jump(false, 0.1001));
	EXPECT_TRUE(Locomotion::jump_buffered(1000, 1120));
	EXPECT_FALSE(Locomotion::jump_buffered(1000, 1121));
	EXPECT_FALSE(Locomotion::jump_buffered(-1, 0));
}

TEST(Locomotion, reaches_each_speed_in_whole_steps) {
	struct { double speed; int steps; } cases[] = {{6, 8}, {10, 14}, {13, 17}};
	for (auto [speed, steps] : cases) EXPECT_NEAR(Locomotion::time_to_speed(speed), steps / 60.0, 1e-9) << speed;
	EXPECT_EQ(Locomotion::accel_toward({3, 1}, {9, 0}, -1), Vec2(3, 1));
}

TEST(Locomotion, the_ground_guard_lifts_until_a_floor_is_felt) {
	auto sunk = Locomotion::guard_step(5.8, 5, false, 0, 0.1);
	EXPECT_TRUE(sunk.lift && sunk.keep);
	EXPECT_DOUBLE_EQ(sunk.y, 6);
	EXPECT_FALSE(Locomotion::guard_step(5.9, 5, false, 0, 0.1).lift);
	EXPECT_TRUE(Locomotion::guard_step(9, 5, false, 5.9, 0.1).keep);
	EXPECT_FALSE(Locomotion::guard_step(9, 5, false, 5.95, 0.1).keep);
	auto landed = Locomotion::guard_step(1, 5, true, 2, 0.1);
	EXPECT_FALSE(landed.lift || landed.keep);
}

TEST(Dodge, protects_rolls_and_rests) {
	EXPECT_TRUE(Dodge::is_invincible(10.2, 10));
	EXPECT_FALSE(Dodge::is_invincible(10 + Dodge::IFRAME_SEC + 1e-9, 10));
	EXPECT_TRUE(Dodge::is_rolling(10.34, 10));
	EXPECT_FALSE(Dodge::is_rolling(10.36, 10));
	EXPECT_FALSE(Dodge::is_rolling(9.9, 10) || Dodge::is_rolling(0.1, -1));
	EXPECT_TRUE(Dodge::can_start(0, -1));
	EXPECT_FALSE(Dodge::can_start(11.14, 10));
	EXPECT_TRUE(Dodge::can_start(11.151, 10));
	EXPECT_TRUE(Dodge::is_tap(0) && Dodge::is_tap(0.25));
	EXPECT_FALSE(Dodge::is_tap(-0.1) || Dodge::is_tap(0.26));
	EXPECT_EQ(Dodge::speed_mult(Dodge::progress(5, -1)), 0);

	double way = 0;
	for (int i = 0; i < 21; i++) way += Dodge::speed() * Dodge::speed_mult(Dodge::progress(i / 60.0, 0)) / 60;
	EXPECT_NEAR(way, 3.26, 0.01);
}

TEST(CamRig, comes_in_at_once_and_glides_out) {
	struct { double hit, wanted, stands; } cases[] = {{-1, 5, 5}, {2, 5, 1.7}, {0.5, 5, 0.55}, {0.5, 0.4, 0.4}, {9, 5, 5}};
	for (auto [hit, wanted, stands] : cases) EXPECT_DOUBLE_EQ(CamRig::pulled_distance(hit, wanted), stands) << hit;
	EXPECT_EQ(CamRig::recover(5, 2, 0.016), 2);
	EXPECT_EQ(CamRig::recover(2, 5, 0.0625), 2.75);
	EXPECT_EQ(CamRig::recover(2, 5, 0.3), 5);
	EXPECT_EQ(CamRig::lift_to_ground(3, 4), 4.5);
	EXPECT_FALSE(CamRig::body_visible(0.85));
	EXPECT_NEAR(CamRig::body_fade(1.3, 5), 0.5, 1e-9);
}

TEST(Swim, floats_strokes_and_leans) {
	EXPECT_FALSE(Swim::deep_enough(1.59));
	EXPECT_TRUE(Swim::deep_enough(1.6));
	struct { double target, feet, stroke, speed; } cases[] = {{0, -1, 0, 3.2}, {0, -2, 0, 4.5}, {0, 1, 0, -3.2}, {0, -9, -0.5, -1.5}, {0, 0, 2, 3}};
	for (auto [target, feet, stroke, speed] : cases) EXPECT_DOUBLE_EQ(Swim::lift(target, feet, stroke), speed) << feet;
	EXPECT_EQ(Swim::prone_angle(false, -1), 0);
	EXPECT_NEAR(Swim::prone_angle(true, 1), -radians(38.44), 1e-9);
	EXPECT_NEAR(Swim::stroke_angle(0, true), -0.85, 1e-9);
	EXPECT_NEAR(Swim::sweep_angle(PI, true), 0.62, 1e-9);
	EXPECT_LT(Swim::sweep_angle(PI, false), 0);
	EXPECT_NEAR(Swim::kick_angle(PI, true), -0.24, 1e-9);
}

TEST(Mount, says_the_first_thing_that_is_in_the_way) {
	struct { Mount::Rider who; const char* says; PlayedBy by = PlayedBy::Keys; } cases[] = {
		{{}, "말 피리가 없다. 상점에서 살 수 있어."},
		{{.whistle = true, .dead = true, .jailed = true, .swimming = true}, "쓰러진 채로는 못 탄다."},
		{{.whistle = true, .swimming = true, .building = true}, "물속에서는 못 탄다. 뭍으로 나가자."},
		{{.whistle = true, .building = true}, "집짓기 중에는 못 탄다. (B로 끄기)"},
		{{.whistle = true, .building = true}, "집짓기 중에는 못 탄다. ([집짓기끄기]로 끄기)", PlayedBy::Fingers},
		{{.whistle = true}, ""},
	};
	for (auto& c : cases) EXPECT_EQ(Mount::can_mount(c.who, c.by).reason, c.says);
}

TEST(Mount, gives_each_character_one_horse) {
	EXPECT_STREQ(Mount::coat("나").name, "흰 말");
	EXPECT_STREQ(Mount::coat("이름없음").name, "검은 말");
	EXPECT_EQ(Mount::coat_index(""), 3);
	EXPECT_EQ(Mount::ride_speed(0.25), 16.25);
	EXPECT_EQ(Mount::ride_speed(-0.5), 13);
	EXPECT_DOUBLE_EQ(Mount::leg_angle(PI / 2, 3, 7), 0.62);
	EXPECT_DOUBLE_EQ(Mount::leg_angle(PI / 2, 1, 1), -0.62);
}
