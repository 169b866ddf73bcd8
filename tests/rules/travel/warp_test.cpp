#include "rules/travel/warp.h"

#include <gtest/gtest.h>

#include "core/text.h"

TEST(Warp, finds_a_site_once_and_from_its_rim) {
	Warp::Found found;
	EXPECT_TRUE(Warp::in_range({41.9, 5, 0}, {0, 0, 0}, 30));
	EXPECT_FALSE(Warp::in_range({42.1, 0, 0}, {0, 0, 0}, 30));
	EXPECT_TRUE(Warp::discover(found, "marsh"));
	EXPECT_FALSE(Warp::discover(found, "marsh"));
	EXPECT_FALSE(Warp::discover(found, "village"));
	auto rows = Warp::destinations({{.id = "marsh", .name = "늪"}, {.id = "mine"}}, found, "village");
	ASSERT_EQ(rows.size(), 3u);
	EXPECT_TRUE(rows[0].here && rows[1].found && !rows[2].found);
	EXPECT_EQ(rows[2].name, "mine");
}

TEST(Warp, arrives_on_the_villages_side_looking_in) {
	Vec3 village{0, 2, 19}, zone{100, 12, 0};
	Vec3 at = Warp::arrival_point(zone, 30, village);
	EXPECT_NEAR(at.x, 62, 1e-9);
	EXPECT_EQ(at.y, 2);
	EXPECT_NEAR(glm::dot(forward_minus_z(Warp::face_yaw(at, zone)), Vec3(1, 0, 0)), 1, 1e-9);
	EXPECT_EQ(Warp::arrival_point({0, 0, 0}, 30, village), Vec3(0, 2, 38));
}

TEST(Warp, lists_own_land_from_near_to_far) {
	auto name = [](int cx, int cz) { return fill("%d,%d", cx, cz); };
	auto rows = Warp::land_destinations({"3:-3", "1:1", "broken", "-1:0", "0:2"}, name, "land:0:2");
	ASSERT_EQ(rows.size(), 4u);
	EXPECT_EQ(rows[0].land, "-1:0");
	EXPECT_EQ(rows[1].name, "1,1");
	EXPECT_TRUE(rows[2].here);
	EXPECT_EQ(Warp::land_id_of(rows[3].id), "3:-3");
	EXPECT_EQ(Warp::land_id_of("marsh"), "");
}
