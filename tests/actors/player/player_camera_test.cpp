#include "field.h"

#include <gtest/gtest.h>

TEST(PlayerCamera, walls_push_it_in_creatures_do_not) {
	Field f;
	auto  behind = [&] { return f.body->camera.eye().at().z; };
	f.run(1);
	EXPECT_NEAR(behind(), 5, 0.01);
	f.creature("monster", {0.85, 1.5, 2});
	f.run(0.2);
	EXPECT_NEAR(behind(), 5, 0.01);

	auto& wall = f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({20, 8, 1}, {0, 4, 2.5})});
	f.run(0.02);
	EXPECT_NEAR(behind(), 1.7, 0.01);  // at once
	wall.remove_now();
	f.run(0.1);
	EXPECT_LT(behind(), 3.5);          // by and by
	f.run(3);
	EXPECT_NEAR(behind(), 5, 0.05);
}

TEST(PlayerCamera, looks_past_posts_and_trunks) {
	Field f;
	f.run(1);
	auto behind = [&] { return f.body->camera.eye().at().z; };
	for (double away : {0.6, 2.0, 4.5}) {
		auto& post = f.scene.root().make<StaticBody>("Post", std::vector{Collider::cylinder(0.3, 8)}, Vec3{0.85, 4, away});
		f.run(0.05);
		EXPECT_GT(behind(), 4.7) << away;  // never a leap
		f.run(2);
		EXPECT_NEAR(behind(), away < 4 ? 5 : 3.9, 0.05) << away;  // the camera goes past the post, unless the post is right in front of it
		post.remove_now();
		f.run(2);
	}
	for (int i = -3; i <= 3; i++) f.scene.root().make<StaticBody>("Block", std::vector{Collider::box({1, 8, 1})}, Vec3{i, 4, 3.0});
	f.run(0.1);
	EXPECT_LT(behind(), 2.5);  // a wall of building blocks is wide enough to push the camera forward
}

TEST(PlayerCamera, never_looks_through_a_wall_beside_the_player) {
	Field f;
	f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({1, 8, 40}, {0.95, 4, 0})});  // 0.45 m to the right
	f.scene.root().make<StaticBody>("Room", std::vector{Collider::box({40, 8, 1}, {0, 4, 3})});
	f.run(1);
	EXPECT_LT(f.body->camera.at().z, 2.5);
	EXPECT_LT(f.body->camera.at().x, 0.4);
	EXPECT_GT(f.body->camera.at().z, 2);  // the camera must stay behind the head, not inside it
}

TEST(PlayerCamera, shows_the_player_and_who_is_before_them_with_a_wall_behind) {
	for (double behind : {0.45, 1.0, 2.0, 3.5}) {  // m
		Field f;
		f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({40, 8, 1}, {0, 4, behind + 0.5})});
		f.run(2);
		CameraNode& eye = f.body->camera.eye();
		for (const Vec3& there : {Vec3{0, 1.7, 0}, Vec3{0, 1, -2.5}}) {  // the player's head, a monster
			const Vec3   seen{glm::inverse(eye.world()) * Vec4{there, 1}};
			const double half = -seen.z * std::tan(radians(eye.fov) / 2);
			EXPECT_LT(std::abs(seen.x), 0.4 * half) << behind;
			EXPECT_GT(seen.y, -0.7 * half) << behind << " m: above the quick slots";
			EXPECT_LT(seen.y, half) << behind;
		}
	}
}

TEST(PlayerCamera, stays_behind_who_looks_down_with_a_wall_behind) {
	for (double down : {0.0, 0.3, 0.6, 0.9}) {  // rad
		Field f;
		f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({40, 8, 1}, {0, 4, 0.95})});
		f.body->camera.look({0, down});
		f.run(2);
		EXPECT_GT(f.body->camera.at().z, 0.1) << down;
	}
}

TEST(PlayerCamera, shows_the_player_whose_back_is_to_the_edge_of_a_doorway) {
	for (double behind : {0.45, 0.8})         // m
		for (double edge : {0.1, 0.4, 0.8}) {  // m to the player's right, where the opening begins
			Field f;
			f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({10, 8, 0.8}, {edge - 5, 4, behind + 0.4})});
			f.run(2);
			CameraNode&  eye = f.body->camera.eye();
			const Vec3   head{glm::inverse(eye.world()) * Vec4{0, 1.7, 0, 1}};
			const double half = -head.z * std::tan(radians(eye.fov) / 2);
			EXPECT_TRUE(f.body->limbs.rig.body->visible) << behind << ", " << edge;
			EXPECT_LT(std::max(std::abs(head.x), std::abs(head.y)), half) << behind << ", " << edge;
		}
}

TEST(PlayerCamera, turns_in_a_corner_without_a_glimpse_through_the_walls) {
	constexpr double ROOM = 4;  // m from the middle to each wall
	Field f({ROOM - 0.42, 0, ROOM - 0.42});
	for (double side : {-1.0, 1.0}) {
		f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({1, 8, 20}, {side * (ROOM + 0.5), 4, 0})});
		f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({20, 8, 1}, {0, 4, side * (ROOM + 0.5)})});
	}
	PlayerCamera& camera = f.body->camera;
	for (double pitch : {-0.3, 0.9, -0.4})
		for (double speed : {0.02, 0.2}) {  // rad a frame
			camera.look({0, pitch / 2});
			for (double turned = 0; turned < TAU; turned += speed) {
				camera.look({speed, 0});
				f.run(1 / 60.0);
				double high = camera.eye().near * std::tan(radians(camera.eye().fov / 2)), wide = high * 16 / 9;
				for (double x : {-wide, wide})
					for (double y : {-high, high}) {
						Vec3 seen{camera.eye().world() * Vec4{x, y, -camera.eye().near, 1}};
						ASSERT_LT(std::max(std::abs(seen.x), std::abs(seen.z)), ROOM) << "turned by " << turned;
						ASSERT_GT(seen.y, 0);
					}
			}
		}
}

TEST(PlayerCamera, comes_in_by_and_by_when_a_turn_brings_a_wall_behind) {
	for (double side : {-1.0, 1.0}) {
		Field f;
		f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({20, 8, 1}, {side * 11.5, 4, 1.5})});  // it ends 1.5 m beside the player
		f.run(1);
		CameraNode& eye = f.body->camera.eye();
		double      was = eye.at().z, leap = 0, least = was;
		for (double turned = 0; turned < 1.3; turned += 0.02) {
			f.body->camera.look({-side * 0.02, 0});
			f.run(1 / 60.0);
			leap  = std::max(leap, was - eye.at().z);
			was   = eye.at().z;
			least = std::min(least, was);
		}
		EXPECT_LT(least, 2) << side;
		EXPECT_LT(leap, 2) << side;
	}
}

TEST(PlayerCamera, never_turns_over_however_far_the_mouse_goes) {
	for (double way : {-3.0, 3.0}) {  // rad
		Field f;
		f.body->camera.look({0, way});
		f.run(0.1);
		EXPECT_GT(f.body->camera.eye().world()[1].y, 0) << way;
	}
}

TEST(PlayerCamera, shakes_by_strength_and_keeps_the_stronger) {
	for (double juice : {0.0, 1.0}) {
		Field f;
		f.body->facts.juice = juice;
		f.run(1);
		Vec3   still = f.body->camera.eye().at();
		double most  = 0;
		f.body->camera.shake(1);
		f.body->camera.shake(0.1);
		f.body->camera.fov_kick("ult");
		f.run(0.3, 60, [&] { most = std::max(most, glm::distance(still, f.body->camera.eye().at())); });
		EXPECT_EQ(most > 0.005, juice > 0);
	}
}

TEST(PlayerCamera, first_person_hides_the_avatar_and_looks_from_the_eyes) {
	Field f;
	f.tap(Key::O);
	f.run(0.5);
	EXPECT_TRUE(f.body->first_person);
	EXPECT_FALSE(f.body->limbs.rig.body->visible);
	EXPECT_NEAR(f.body->camera.at().y, 0.9 + 1.62, 0.02);
	f.tap(Key::O);
	f.run(1);
	EXPECT_TRUE(f.body->limbs.rig.body->visible);
	EXPECT_GT(f.body->camera.at().z, 4.5);
}
