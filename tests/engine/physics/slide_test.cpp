// How an upright body moves over all that the game builds from: nothing stops it that shouldn't, nothing lets it through.
#include "engine/physics/physics.h"

#include <gtest/gtest.h>

namespace {

constexpr double STEP = 1.0 / 60;

// A body that falls and walks like the player's, without the rest of the player.
struct Course {
	Physics physics;
	BodyId  body = BodyId::None;

	void floor(double y = 0) { physics.add_static({Collider::box({400, 1, 400}, {0, y - 0.5, 0})}); }
	void enter(const Vec3& feet) { body = physics.add_walker(1.8, 0.4, feet + Vec3{0, 0.9, 0}); }
	Walker& who() { return physics.walker(body); }
	Vec3 feet() { return who().at - Vec3{0, 0.9, 0}; }

	void step(const Vec3& wish, double length = STEP) {
		Walker& w = who();
		w.velocity.x = wish.x, w.velocity.z = wish.z;
		if (!w.on_floor) w.velocity.y = std::max(w.velocity.y - Physics::GRAVITY * 3.4 * length, -30.0);
		physics.slide(body, length);
	}
	void run(const Vec3& wish, double seconds) {
		for (int i = 0; i < seconds * 60; i++) step(wish);
	}
};

double hill(double x, double z) { return 3 * std::sin(x * 0.13) + 2.5 * std::cos(z * 0.17 + x * 0.05) + 0.4 * std::sin(x * 0.9); }

std::shared_ptr<GroundHeights> hills(double steep = 1) {
	auto g = std::make_shared<GroundHeights>(GroundHeights{49, 49, 2.5, {}});
	for (int z = 0; z < 49; z++)
		for (int x = 0; x < 49; x++) g->metres.push_back(float(steep * hill(x * 2.5 - 60, z * 2.5 - 60)));
	return g;
}

}  // namespace

TEST(Slide, runs_over_hills_without_a_bump) {
	for (double turn : {0.0, 0.7, 1.571, 2.9, 4.4}) {
		Course f;
		f.physics.add_static({Collider::ground(hills())});
		Vec3 way{std::cos(turn), 0, std::sin(turn)};
		f.enter(way * -40.0 + Vec3{0, 9, 0});
		f.run(Vec3{0}, 2);
		ASSERT_TRUE(f.who().on_floor);
		for (int i = 0; i < 480; i++) {
			Vec3 before = f.feet();
			f.step(way * 10.0);
			ASSERT_TRUE(f.who().on_floor) << "at " << before.x << ", " << before.z;
			ASSERT_NEAR(glm::dot(f.feet() - before, way), 10 * STEP, 0.01) << "at " << before.x << ", " << before.z;
		}
	}
}

TEST(GroundHeights, surface_is_what_a_ray_meets) {
	Physics physics;
	auto    ground = hills();
	physics.add_static({Collider::ground(ground)});
	for (double x : {-59.9, -31.3, 0.0, 1.1, 7.77, 59.9})
		for (double z : {-59.9, -2.4, 0.3, 12.6, 59.9}) {
			auto hit = physics.ray({x, 50, z}, {x, -50, z});
			ASSERT_TRUE(hit) << x << ", " << z;
			EXPECT_NEAR(ground->surface(x, z), hit->at.y, 1e-6) << x << ", " << z;
		}
}

TEST(Slide, stands_on_the_very_surface_of_the_mesh) {
	auto g = std::make_shared<GroundHeights>(GroundHeights{2, 2, 4, {0, 2, 2, 0}});  // each cell is cut into two triangles between the corners that are 2 m high
	Course f;
	f.physics.add_static({Collider::ground(g)});
	auto middle = f.physics.ray({0, 9, 0}, {0, -9, 0});
	ASSERT_TRUE(middle);
	EXPECT_NEAR(middle->at.y, 2, 1e-6);  // if it were cut the other way, the middle would be at 0
	EXPECT_NEAR(f.physics.ray({-1, 9, -1}, {-1, -9, -1})->at.y, 1, 1e-6);
}

TEST(Slide, never_trips_over_a_floor_of_blocks) {
	Course f;
	for (int x = 0; x < 90; x++)
		for (int z = -3; z < 4; z++) f.physics.add_static({Collider::box(Vec3{1}, {x, -0.5, z})});
	f.enter({0, 0.5, 0.31});
	f.run(Vec3{0}, 0.5);
	for (int i = 0; i < 480; i++) {
		double before = f.feet().x;
		f.step({10, 0, 0.2});
		ASSERT_NEAR(f.feet().x - before, 10 * STEP, 1e-6) << "at " << before;
		ASSERT_TRUE(f.who().on_floor);
	}
}

TEST(Slide, glides_along_a_wall_of_blocks) {
	Course f;
	f.floor();
	for (int x = 0; x < 90; x++)
		for (int y = 0; y < 3; y++) f.physics.add_static({Collider::box(Vec3{1}, {x, y + 0.5, 0})});
	f.enter({0, 0, 1.2});
	for (int i = 0; i < 480; i++) {
		double before = f.feet().x;
		f.step({10, 0, -6});
		ASSERT_NEAR(f.feet().x - before, 10 * STEP, 1e-6) << "at " << before;
		ASSERT_GE(f.feet().z, 0.9 - 1e-3);
	}
}

TEST(Slide, climbs_lips_and_low_steps_only) {
	struct { double high; double speed; bool up; } cases[] = {
		{0.01, 6, true},  {0.03, 10, true}, {0.10, 1, true},   {0.17, 6, true},    {0.17, 10, true},
		{0.19, 1, false}, {0.19, 6, false}, {0.19, 10, false}, {0.25, 13, false},  {1, 13.5, false},
	};
	for (auto [high, speed, up] : cases) {
		Course f;
		f.floor();
		f.physics.add_static({Collider::box({4, high, 20}, {5, high / 2, 0})});
		f.enter({0, 0, 0});
		f.run({speed, 0, 0}, 4.5 / speed);
		EXPECT_EQ(f.feet().x > 3, up) << high << " m at " << speed;
		EXPECT_NEAR(f.feet().y, up ? high : 0, 0.002) << high << " m at " << speed;
	}
}

TEST(Slide, walks_up_and_down_stairs_and_ramps) {
	for (double speed : {2.0, 6.0, 10.0}) {
		Course f;
		f.floor();
		std::vector<Collider> stairs;  // 14°: 0.15 m up for 0.6 m
		for (int i = 0; i < 12; i++) stairs.push_back(Collider::box({0.6, 0.15 * (i + 1), 6}, {5 + 0.6 * i, 0.075 * (i + 1), 0}));
		stairs.push_back(Collider::box({4, 1.8, 6}, {13.9, 0.9, 0}));
		stairs.push_back(Collider::box({8, 0.24, 6}, {19.3, 0.71, 0}, {0, 0, radians(-14)}));
		f.physics.add_static(stairs);
		f.enter({0, 0, 0});
		double top = 0;
		for (int i = 0; i < 30 / speed * 60; i++) {
			f.step({speed, 0, 0});
			top = std::max(top, f.feet().y);
			ASSERT_TRUE(i < 3 || f.who().on_floor) << "at " << f.feet().x << " with " << speed;
		}
		EXPECT_NEAR(top, 1.8, 0.01);
		EXPECT_NEAR(f.feet().x, 30, 0.3);
		EXPECT_NEAR(f.feet().y, 0, 0.01);
	}
}

TEST(Slide, stands_still_on_slopes_that_carry_and_slides_off_others) {
	struct { double angle; bool stands; } cases[] = {{0, true}, {20, true}, {45, true}, {54, true}, {57, false}, {70, false}};
	for (auto [angle, stands] : cases) {
		Course f;
		f.physics.add_static({Collider::box({60, 2, 20}, {0, 0, 0}, {0, 0, radians(angle)})});
		f.enter({0, 3 + 1 / std::cos(radians(angle)), 0});
		for (int i = 0; i < 120 && !f.who().on_floor; i++) f.step(Vec3{0});
		EXPECT_EQ(f.who().on_floor, stands) << angle;
		if (!stands) continue;
		Vec3 first = f.feet();
		for (int i = 0; i < 600; i++) {
			f.step(Vec3{0});
			ASSERT_TRUE(f.who().on_floor);
		}
		EXPECT_NEAR(glm::length(f.feet() - first), 0, 1e-3) << angle;
	}
}

TEST(Slide, does_not_run_up_what_is_too_steep) {
	Course f;
	f.floor();
	f.physics.add_static({Collider::box({60, 2, 20}, {20, 0, 0}, {0, 0, radians(60)})});
	f.enter({0, 0, 0});
	double top = 0;
	for (int i = 0; i < 600; i++) {
		if (i % 50 == 0) f.who().velocity.y = 8.1, f.who().on_floor = false;
		f.step({10, 0, 0});
		top = std::max(top, f.feet().y);
	}
	EXPECT_LT(top, 1.5);
}

TEST(Slide, snaps_down_only_from_the_floor_and_not_while_rising) {
	struct { double deep; bool stays; } cases[] = {{0.3, true}, {0.75, true}, {0.9, false}};
	for (auto [deep, stays] : cases) {
		Course f;
		f.floor(-deep);
		f.physics.add_static({Collider::box({4, 1, 4}, {0, -0.5, 0})});
		f.enter({0, 0, 0});
		f.run(Vec3{0}, 0.1);
		int  flying = 0;
		for (int i = 0; i < 40; i++) {
			f.step({10, 0, 0});
			flying += !f.who().on_floor;
		}
		EXPECT_EQ(flying <= 4, stays) << deep;
	}
	Course f;
	f.floor();
	f.enter({0, 0.6, 0});
	f.step(Vec3{0});
	EXPECT_FALSE(f.who().on_floor);  // it never stood
	EXPECT_GT(f.feet().y, 0.55);
}

TEST(Slide, a_held_jump_peaks_where_the_game_wants_it) {
	for (double step : {1.0 / 60, 1.0 / 3000}) {  // also in slow motion, where each step lifts the body by very little
		Course f;
		f.floor();
		f.enter({0, 0, 0});
		f.run(Vec3{0}, 0.1);
		f.who().velocity.y = 8.1;
		f.who().on_floor   = false;
		double top = 0;
		for (double t = 0; t < 1; t += step) {
			Walker& w = f.who();
			f.physics.slide(f.body, step);
			w.velocity.y -= Physics::GRAVITY * (w.velocity.y < 0 ? 3.4 : 2.4) * step;
			top = std::max(top, f.feet().y);
			if (w.on_floor) break;
		}
		EXPECT_TRUE(f.who().on_floor);
		EXPECT_GE(top, 1.36);
		EXPECT_LE(top, 1.47);
	}
}

TEST(Slide, ceilings_end_a_jump_and_low_beams_stop_a_run) {
	Course f;
	f.floor();
	f.physics.add_static({Collider::box({4, 0.2, 4}, {0, 2.3, 0})});
	f.enter({0, 0, 0});
	f.who().velocity.y = 8.1;
	for (int i = 0; i < 20; i++) {
		f.physics.slide(f.body, STEP);
		ASSERT_LE(f.feet().y, 0.4 + 1e-3);
	}
	EXPECT_LE(f.who().velocity.y, 0);

	f.physics.add_static({Collider::box({1, 0.4, 8}, {6, 1.7, 0})});  // its lower side hangs at 1.5 m
	f.run({10, 0, 0}, 2);
	EXPECT_LT(f.feet().x, 5.5);
	EXPECT_NEAR(f.feet().y, 0, 1e-3);
}

TEST(Slide, fast_bodies_pass_nothing) {
	struct { Vec3 velocity; } cases[] = {{{0, -30, 0}}, {{14, 0, 0}}, {{13.5, -30, 2}}};
	for (auto& c : cases) {
		Course f;
		f.physics.add_static({Collider::box({60, 0.1, 60}, {0, -0.05, 0}), Collider::box({0.1, 9, 60}, {4, 4.5, 0})});
		f.enter({0, 5, 0});
		for (int i = 0; i < 120; i++) {
			f.who().velocity = c.velocity;
			f.physics.slide(f.body, STEP);
			ASSERT_GE(f.feet().y, -1e-3);
			ASSERT_LE(f.feet().x, 3.56);
		}
	}
}

TEST(Slide, a_body_inside_another_is_eased_out) {
	struct { const char* what; std::vector<Collider> colliders; } cases[] = {
		{"block", {Collider::box(Vec3{1}, {0.2, 0.5, 0.1})}},
		{"tree", {Collider::cylinder(0.5, 6, {0.1, 3, 0})}},
		{"villager", {Collider::capsule(0.4, 1.8, {0, 0.9, 0})}},
		{"heap", {Collider::box({3, 3, 3}, {0.3, 1.5, 0})}},
	};
	for (auto& c : cases) {
		Course f;
		f.floor();
		f.physics.add_static(c.colliders);
		f.enter({0, 0, 0});
		for (int i = 0; i < 120; i++) {
			Vec3 before = f.feet();
			f.step(Vec3{0});
			ASSERT_LT(glm::length(f.feet() - before), 0.25) << c.what << " flings it";
		}
		Vec3 out = f.feet();
		f.run(Vec3{0}, 0.2);
		EXPECT_LT(glm::length(f.feet() - out), 1e-3) << c.what << " still pushes";
		EXPECT_GT(std::max({std::abs(out.x), std::abs(out.y), std::abs(out.z)}), 0.3) << c.what;
	}
}

TEST(Slide, bodies_obstruct_but_never_push) {
	Course f;
	f.floor();
	BodyId other = f.physics.add_walker(1.05, 0.55, {3, 0.525, 0});  // lower than twice its radius: a ball
	f.physics.slide(other, STEP);
	Vec3 stood = f.physics.walker(other).at;
	f.enter({0, 0, 0});
	for (int i = 0; i < 120; i++) {
		f.step({10, 0, 0});
		f.physics.slide(other, STEP);
	}
	EXPECT_LT(f.feet().x, 3 - 0.85);
	EXPECT_LT(glm::length(f.physics.walker(other).at - stood), 1e-3);
	EXPECT_DOUBLE_EQ(f.physics.walker(other).height, 1.05);
	EXPECT_DOUBLE_EQ(f.physics.walker(other).radius, 0.55);

	f.physics.enable(other, false);  // counts at once
	f.run({10, 0, 0}, 1);
	EXPECT_GT(f.feet().x, 6);
}

TEST(Slide, is_never_caught_between_two_things) {
	struct { const char* what; std::vector<Collider> colliders; } cases[] = {
		{"crack of 0.7 m", {Collider::box({4, 4, 8}, {-2.35, 0, 0}), Collider::box({4, 4, 8}, {2.35, 0, 0})}},
		{"steep valley", {Collider::box({8, 2, 8}, {-2.5, 1, 0}, {0, 0, radians(-62)}), Collider::box({8, 2, 8}, {2.5, 1, 0}, {0, 0, radians(62)})}},
		{"steep slope against a wall", {Collider::box({8, 2, 8}, {-2.5, 1, 0}, {0, 0, radians(-62)}), Collider::box({1, 20, 8}, {1, 0, 0})}},
	};
	for (auto& c : cases) {
		Course f;
		f.floor(-30);
		f.physics.add_static(c.colliders);
		f.enter({0, 6, 0});
		f.run(Vec3{0}, 3);
		EXPECT_TRUE(f.who().on_floor) << c.what;  // so it can jump out
		Vec3 rests = f.feet();
		f.run(Vec3{0}, 1);
		EXPECT_LT(glm::length(f.feet() - rests), 0.02) << c.what;
	}
}
