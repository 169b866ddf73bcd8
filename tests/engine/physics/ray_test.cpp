#include "engine/physics/physics.h"

#include <gtest/gtest.h>

TEST(Ray, meets_each_shape_where_it_is) {
	struct { const char* what; Collider collider; Vec3 from, to, at, normal; } cases[] = {
		{"box", Collider::box({2, 2, 2}), {-5, 0, 0}, {5, 0, 0}, {-1, 0, 0}, {-1, 0, 0}},
		{"turned box", Collider::box({2, 2, 2}, {0, 0, 0}, {0, PI / 4, 0}), {-5, 0.5, 0}, {5, 0.5, 0}, {-std::sqrt(2.0), 0.5, 0}, {}},
		{"cylinder's side", Collider::cylinder(1, 4), {0, 1, 5}, {0, 1, 0}, {0, 1, 1}, {0, 0, 1}},
		{"cylinder's lid", Collider::cylinder(1, 4), {0.5, 9, 0}, {0.5, 0, 0}, {0.5, 2, 0}, {0, 1, 0}},
		{"capsule's crown", Collider::capsule(0.5, 2), {0, 9, 0}, {0, 0, 0}, {0, 1, 0}, {0, 1, 0}},
		{"capsule's side", Collider::capsule(0.5, 2), {3, 0.2, 0}, {0, 0.2, 0}, {0.5, 0.2, 0}, {1, 0, 0}},
	};
	for (auto& c : cases) {
		Physics physics;
		int     owner = 0;
		BodyId  body  = physics.add_static({c.collider}, placement({100, 20, -40}, Vec3{0}, Vec3{1}), &owner);
		Vec3    away{100, 20, -40};
		auto    hit = physics.ray(c.from + away, c.to + away);
		ASSERT_TRUE(hit) << c.what;
		EXPECT_LT(glm::length(hit->at - c.at - away), 1e-6) << c.what;
		if (c.normal != Vec3{0}) {
			EXPECT_LT(glm::length(hit->normal - c.normal), 1e-6) << c.what;
		}
		EXPECT_EQ(hit->body, body);
		EXPECT_EQ(hit->owner, &owner);
		EXPECT_FALSE(physics.ray(c.from + away, c.from + away + (c.from - c.to))) << c.what << " lies behind";
		EXPECT_FALSE(physics.ray(c.from + away, c.to + away, {body})) << c.what << " is left out";
	}
}

TEST(Ray, takes_the_nearest_and_sees_changes_at_once) {
	Physics physics;
	BodyId  near = physics.add_static({Collider::box(Vec3{1}, {3, 0, 0})});
	BodyId  far  = physics.add_walker(1.8, 0.4, {6, 0, 0});
	auto    first = [&] {
		auto hit = physics.ray(Vec3{0}, {20, 0, 0});
		return hit ? hit->body : BodyId::None;
	};
	EXPECT_EQ(first(), near);
	physics.enable(near, false);
	EXPECT_EQ(first(), far);
	physics.enable(near, true);
	physics.place(near, placement({0, 50, 0}, Vec3{0}, Vec3{1}));
	EXPECT_EQ(first(), far);
	physics.place(near, placement({2, 0, 3}, {0, PI / 2, 0}, Vec3{1}));  // its shape swings from +x to -z, into the way
	EXPECT_EQ(first(), near);
	physics.remove(far);
	physics.remove(near);
	EXPECT_EQ(first(), BodyId::None);
	EXPECT_EQ(physics.count(), 0);
	physics.remove(near);  // twice does no harm
}

TEST(Ray, can_pass_what_is_narrow) {
	Physics physics;
	physics.add_static({Collider::cylinder(0.4, 6, {2, 0, 0})}, placement(Vec3{0}, {0, 0.01, 0}, Vec3{1}));
	physics.add_static({Collider::box({0.2, 6, 3}, {4, 0, 0})});
	EXPECT_NEAR(physics.ray(Vec3{0}, {9, 0, 0})->distance, 1.6, 0.01);
	EXPECT_NEAR(physics.ray(Vec3{0}, {9, 0, 0}, {}, 0.9)->distance, 3.9, 0.01);
}

TEST(Ray, from_inside_a_body_that_body_does_not_count) {
	Physics physics;
	physics.add_static({Collider::box({2, 2, 2})});
	BodyId behind = physics.add_static({Collider::box({1, 9, 9}, {5, 0, 0})});
	auto   hit    = physics.ray(Vec3{0}, {9, 0, 0});
	ASSERT_TRUE(hit);
	EXPECT_EQ(hit->body, behind);
}
