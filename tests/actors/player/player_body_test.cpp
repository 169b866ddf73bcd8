#include "field.h"

#include "rules/land/terrain.h"
#include "rules/movement/swim.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(PlayerBody, walks_runs_and_stops) {
	Field f;
	f.press(Key::W);
	f.run(1);
	EXPECT_NEAR(f.body->ground_speed(), 6, 1e-6);
	f.press(Key::Shift);
	f.run(1);
	EXPECT_NEAR(f.body->ground_speed(), 10, 1e-6);
	EXPECT_LT(f.feet().z, -12);
	EXPECT_NEAR(f.feet().x, 0, 1e-6);
	f.release(Key::W);
	f.run(0.6);
	EXPECT_LT(f.body->ground_speed(), 0.05);
}

TEST(PlayerBody, goes_where_the_camera_looks_and_turns_there) {
	Field f;
	f.input.push(mouse_move({0, 0}, {-PI / 2 / 0.0025, 0}));  // to the left: west
	f.press(Key::W);
	f.run(1);
	EXPECT_LT(f.feet().x, -4);
	EXPECT_NEAR(f.feet().z, 0, 1e-6);
	EXPECT_NEAR(f.body->limbs.rig.body->turn().y, PI / 2, 0.01);
}

// Plays the same keys at three frame rates. They are pressed just before a moment at which all three draw a frame.
TEST(PlayerBody, the_same_keys_lead_to_the_same_place_at_any_frame_rate) {
	std::vector<Vec3> ends;
	for (double fps : {20, 60, 144}) {
		Field f;
		auto  until = [&](double seconds) { f.run(seconds, fps); };
		f.press(Key::W);
		until(0.75);
		f.tap(Key::Space);
		f.press(Key::D);
		until(0.5);
		f.press(Key::Shift);
		f.press(Key::Space);
		until(0.25);
		f.release(Key::Space);
		f.release(Key::W);
		until(1);
		f.tap(Key::E);  // a roll
		until(0.5);
		f.release(Key::D);
		until(0.5);
		ends.push_back(f.feet());
	}
	EXPECT_GT(glm::length(ends[1]), 10);
	EXPECT_LT(glm::distance(ends[0], ends[1]), 0.05);
	EXPECT_LT(glm::distance(ends[2], ends[1]), 0.05);
}

static double peak_of_jump(Field& f, double held) {
	double top = 0, from = f.feet().y;
	f.press(Key::Space);
	f.run(held, 60, [&] { top = std::max(top, f.feet().y - from); });
	f.release(Key::Space);
	f.run(0.8, 60, [&] { top = std::max(top, f.feet().y - from); });
	return top;
}

TEST(PlayerBody, jumps_as_high_as_the_key_is_held) {
	Field f;
	double high = peak_of_jump(f, 0.5), low = peak_of_jump(f, 1 / 60.0);
	EXPECT_GE(high, 1.36);
	EXPECT_LE(high, 1.47);
	EXPECT_LT(low, 0.9);
	EXPECT_TRUE(f.body->on_floor());
}

TEST(PlayerBody, one_landing_gives_one_jump) {
	Field f;
	f.tap(Key::Space);
	f.run(0.37);
	f.press(Key::Space);  // pressed just before landing: the body jumps as soon as it has landed
	double top = 0;
	int    rises = 0;
	double before = 0;
	f.run(0.2, 60, [&] {
		if (f.body->velocity.y > 7 && before < 7) rises++;
		before = f.body->velocity.y;
	});
	EXPECT_EQ(rises, 1);
	f.release(Key::Space);
	f.tap(Key::Space);  // in the air, so shortly after leaving the floor that one could still jump from a ledge: but it has jumped already
	f.run(0.05, 60, [&] { top = std::max(top, f.body->velocity.y - before); });
	EXPECT_LE(top, 0);
}

TEST(PlayerBody, a_short_guard_is_a_roll_that_nothing_hurts) {
	Field f;
	int   dodges = 0, unhurt = 0;
	f.body->dodged.connect([&] { dodges++; });
	f.press(Key::W);
	f.run(0.5);
	double from = f.feet().z;
	f.press(Key::E);
	f.run(0.1);
	f.release(Key::E);
	f.run(0.5, 60, [&] {
		unhurt += f.body->is_invincible();
		if (f.body->is_rolling()) f.release(Key::W);
	});
	EXPECT_EQ(dodges, 1);
	EXPECT_EQ(unhurt, 13);
	EXPECT_NEAR(from - f.feet().z, 3.26 + 0.6, 0.3);
	EXPECT_FALSE(f.body->guarding);  // there is no shield in the hand, so the button only rolls

	f.press(Key::E);
	f.run(0.3);
	f.release(Key::E);  // too long for a tap
	f.run(1);
	f.tap(Key::E);
	f.run(0.1);
	EXPECT_EQ(dodges, 2);
}

TEST(PlayerBody, a_shield_slows_blocks_and_faces_ahead) {
	Field f;
	f.body->limbs.shield = true;
	f.press(Key::E);
	f.run(0.1);
	Vec3 ahead = f.body->world_at() + Vec3{0, 0, -2}, behind = f.body->world_at() + Vec3{0, 0, 2};
	EXPECT_TRUE(f.body->guarding && f.body->perfect_guard());
	EXPECT_TRUE(f.body->guards_against(ahead));
	EXPECT_FALSE(f.body->guards_against(behind));
	f.body->guard_impact(true);
	EXPECT_FALSE(f.body->perfect_guard());
	f.press(Key::S);
	f.run(1);
	EXPECT_NEAR(f.body->ground_speed(), 2.7, 1e-6);
	EXPECT_NEAR(f.body->body_yaw(), 0, 1e-9);  // it walks backwards, with its face to the enemy
	EXPECT_FALSE(f.body->perfect_guard());
}

TEST(PlayerBody, floats_dives_and_rises_without_a_flutter) {
	double bottom = Terrain::WATER_Y - 6;
	Field  f({0, bottom + 1, 0}, bottom);
	auto   feet_under = [&] { return Terrain::WATER_Y - f.feet().y; };
	f.run(6);
	EXPECT_TRUE(f.body->swimming);
	EXPECT_NEAR(feet_under(), Swim::FLOAT_UNDER, 0.02);  // the body rises to the surface by itself, and stays there

	int changes = 0;
	bool was = f.body->swimming;
	f.press(Key::Space);  // rising goes on at the surface: the body just keeps floating
	f.run(3, 60, [&] {
		changes += f.body->swimming != was;
		was = f.body->swimming;
	});
	EXPECT_EQ(changes, 0);
	EXPECT_NEAR(feet_under(), Swim::FLOAT_UNDER, 0.1);
	f.release(Key::Space);
	f.press(Key::Shift);
	f.run(1);
	EXPECT_GT(feet_under(), 2.5);
	f.release(Key::Shift);
	f.press(Key::Space);
	f.run(0.5);
	EXPECT_GT(f.body->velocity.y, 2.5);
	EXPECT_EQ(std::count(f.heard.begin(), f.heard.end(), "splash"), 1);
}

TEST(PlayerBody, runs_into_deep_water_without_diving) {
	double bottom = Terrain::WATER_Y - 6;
	Field  f({0, Terrain::WATER_Y + 0.5, 0}, bottom);
	f.press(Key::Shift);
	f.press(Key::W);
	f.run(4);
	EXPECT_NEAR(Terrain::WATER_Y - f.feet().y, Swim::FLOAT_UNDER, 0.1);
	f.release(Key::Shift);
	f.run(0.1);
	f.press(Key::Shift);
	f.run(1);
	EXPECT_GT(Terrain::WATER_Y - f.feet().y, 2);
}

TEST(PlayerBody, wading_slows_and_ends_a_plunge) {
	double bottom = Terrain::WATER_Y - 0.8;
	Field  f({0, bottom + 5, 0}, bottom);
	f.run(0.15);
	f.click();
	f.run(0.05);
	EXPECT_TRUE(f.body->plunging);
	f.run(1);
	EXPECT_FALSE(f.body->plunging);
	f.press(Key::W);
	f.run(1);
	EXPECT_NEAR(f.body->ground_speed(), 6 * Swim::WADE_SLOW, 1e-6);
}

TEST(PlayerBody, what_is_typed_or_closes_a_window_is_not_meant_for_it) {
	Field f;
	int   talks = 0, potions = 0;
	f.body->interact_empty.connect([&] { talks++; });
	f.body->used_potion.connect([&] { potions++; });
	f.body->input_locked = true;
	f.press(Key::W);
	f.press(Key::Num1);
	f.press(Key::Enter);
	f.run(0.5);
	EXPECT_LT(f.body->ground_speed(), 0.01);
	f.release(Key::Enter);
	f.press(Key::Enter);             // this press closes the window, so it must not count for the body
	f.body->input_locked = false;
	f.run(0.5);
	EXPECT_EQ(talks + potions, 0);
	f.release(Key::Enter);
	f.tap(Key::Enter);
	f.tap(Key::Num1);
	f.run(0.1);
	EXPECT_EQ(talks, 1);
	EXPECT_EQ(potions, 1);
}

TEST(PlayerBody, a_held_key_turns_nothing_on_and_off) {
	Field f;
	int   toggled = 0;
	f.body->capture_toggled.connect([&] { toggled++; });
	for (Key key : {Key::O, Key::Escape})
		for (bool repeat : {false, true, true}) {
			Event event  = key_down(key);
			event.repeat = repeat;
			f.input.push(event);
		}
	f.run(0.1);
	EXPECT_TRUE(f.body->first_person);
	EXPECT_EQ(toggled, 1);
}

TEST(PlayerBody, talks_to_the_one_in_front) {
	for (double high : {0.0, 1.2, 4.0}) {  // m: nothing in between, a counter, a wall
		Field f;
		Node* met = nullptr;
		f.body->interacted.connect([&](Node* who) { met = who; });
		Node& behind = f.creature("npc", {0, 0, 1.5});
		Node& ahead  = f.creature("npc", {1, 0, -3});
		if (high > 0) f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({6, high, 0.2}, {0, high / 2, -1.5})});
		f.tap(Key::Enter);
		f.run(0.05);
		const bool heard = high < 2;
		EXPECT_EQ(met, heard ? &ahead : &behind) << high;
		EXPECT_LT(f.body->facing_dir().z * (heard ? 1 : -1), -0.9) << high;
	}
}

TEST(PlayerBody, its_own_speed_is_never_a_cheat_but_a_push_is) {
	Field  f;
	double worst = 0;
	f.body->moved_on.connect([&](double moved, double step, double speed, double, bool grace) {
		if (!grace) worst = std::max(worst, moved / step / speed);
	});
	f.press(Key::W);
	f.press(Key::Shift);
	f.run(1);
	f.release(Key::Shift);
	f.run(0.05);
	f.tap(Key::E);
	f.run(0.2);
	f.click();
	f.run(1);
	f.body->warp_to({50, 0.9, 50});
	f.run(0.1);
	f.body->knockback({50, 0, 51}, 7);
	f.run(0.5);
	EXPECT_LT(worst, 1.35);
	f.body->world_at({80, 0.9, 80});
	f.run(0.02);
	EXPECT_GT(worst, 3);
}

TEST(PlayerBody, a_warp_into_the_ground_comes_out_of_it) {
	Field f;
	f.body->warp_to({30, -0.3, 30}, PI);
	f.run(0.5);
	EXPECT_TRUE(f.body->on_floor());
	EXPECT_NEAR(f.feet().y, 0, 1e-3);
	f.body->world_at({0, -100, 0});
	f.run(1);
	EXPECT_NEAR(f.feet().y, 0, 1e-3);
}

TEST(PlayerBody, flies_only_in_creative_mode) {
	Field f;
	auto  twice = [&] {
		f.tap(Key::Space);
		f.run(0.1);
		f.tap(Key::Space);
		f.run(0.1);
	};
	twice();
	EXPECT_FALSE(f.body->flying);
	f.run(1);
	f.body->facts.creative = true;
	twice();
	EXPECT_TRUE(f.body->flying);
	f.run(0.3);  // a third press right after the second would end flying
	f.press(Key::Space);
	f.run(1);
	EXPECT_GT(f.feet().y, 8);
	f.body->facts.creative = false;
	f.release(Key::Space);
	f.run(2);
	EXPECT_TRUE(f.body->on_floor());
}
