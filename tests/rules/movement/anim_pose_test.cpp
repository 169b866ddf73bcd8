#include "rules/movement/anim_pose.h"

#include <gtest/gtest.h>

using namespace AnimPose;

TEST(AnimPose, walks_by_the_way_it_made) {
	EXPECT_NEAR(gait_phase(6.0, 1.55, 0.1), 0.3451, 1e-4);
	EXPECT_EQ(gait_phase(1, -5, 0.1), 1);
	EXPECT_EQ(speed_factor(11), 1);
	Pose still = walk_pose(1, 0);
	EXPECT_EQ(still[LegL].x, 0);
	EXPECT_NEAR(still[WingR].z, 0.3 * std::sin(1), 1e-9);  // wings never rest
	Pose run = walk_pose(1, 9);
	EXPECT_DOUBLE_EQ(run[LegL].x, -run[LegR].x);
	EXPECT_DOUBLE_EQ(run[LegFL].x, run[LegBR].x);
}

TEST(AnimPose, swings_wind_up_meet_and_come_home) {
	struct { const char* style; double contact, half; } cases[] = {
		{"slash", -1, 0.8338}, {"stab", -0.7, 0.9893}, {"heavy", -1, 0.6181}, {"punch", -0.45, 0.9182}, {"spin", -1, 0.8338}};
	for (auto [style, contact, half] : cases) {
		EXPECT_NEAR(swing_curve(0, style), 0, 1e-9) << style;
		EXPECT_NEAR(swing_curve(ATTACK_CONTACT, style), contact, 1e-9) << style;
		EXPECT_NEAR(swing_curve(0.5, style), half, 1e-4) << style;
		EXPECT_NEAR(swing_curve(1, style), 0, 1e-9) << style;
	}
	EXPECT_TRUE(contact_crossed(0.2, 0.5));
	EXPECT_FALSE(contact_crossed(0.28, 0.5) || contact_crossed(0.5, 0.2));
	EXPECT_NEAR(attack_pose(1)[ArmR].x, 0.4725, 1e-9);
}

TEST(AnimPose, the_dead_tip_over_then_flatten) {
	EXPECT_NEAR(death_tilt(0.1), 0.519, 1e-3);
	EXPECT_EQ(death_tilt(0.3), 1.45);
	EXPECT_EQ(death_tilt(-1), 0);
	EXPECT_EQ(death_scale(0.2), 1);
	EXPECT_NEAR(death_scale(0.3), 0.7407, 1e-4);
	EXPECT_EQ(death_scale(0.45), 0);
}

TEST(AnimPose, emotes_ease_out_but_who_sits_stays_seated) {
	EXPECT_NEAR(emote_pose(0, 0.925).arm_l, 0.06, 1e-9);
	EXPECT_EQ(emote_pose(2, 0.95).leg_l, 1.45);
	EXPECT_EQ(emote_pose(99, 0.5).arm_r, 0);
	EXPECT_EQ(emote_name(8), "");
	EXPECT_EQ(emote_id("heart"), 7);
	EXPECT_EQ(emote_id("Wave"), -1);
}

TEST(AnimPose, every_pose_is_one_that_a_body_can_take) {
	for (double t = 0; t <= 3; t += 0.05) {
		EXPECT_TRUE(pose_is_sane(walk_pose(t * 2, t * 4)));
		EXPECT_TRUE(pose_is_sane(idle_pose(t, 1)));
		EXPECT_TRUE(pose_is_sane(attack_pose(t / 3)));
		EXPECT_TRUE(pose_is_sane(blend(hit_pose(t), attack_pose(t), 0.5)));
	}
	Pose broken;
	broken[Tail].z = 1.8;
	EXPECT_FALSE(pose_is_sane(broken));
}
