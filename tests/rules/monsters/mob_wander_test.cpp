#include "rules/monsters/mob_wander.h"

#include <gtest/gtest.h>

TEST(MobWander, walks_the_same_way_after_every_reload) {
	Vec2 free = MobWander::waypoint("slime@0,0", 1, Vec2{0}, 0, Vec2{0}), leashed = MobWander::waypoint("slime@0,0", 1, Vec2{0}, 30, {99, 99});
	EXPECT_NEAR(free.x, 0.675, 0.001);
	EXPECT_NEAR(free.y, 2.662, 0.001);
	EXPECT_NEAR(leashed.x, 3.181, 0.001);
	EXPECT_NEAR(leashed.y, 12.549, 0.001);
	EXPECT_NEAR(MobWander::wait("slime@0,0", 1), 2.754, 0.001);
}

TEST(MobWander, the_mark_pops) {
	struct { double since, scale; } cases[] = {{-1, 1}, {0, 1}, {1 / 60.0, 0.676}, {0.1, 1.185}, {0.21, 1.3}, {0.3, 1.231}, {0.45, 1.115}, {0.6, 1}, {5, 1}};
	for (auto [since, scale] : cases) EXPECT_NEAR(MobWander::notice_scale(since), scale, 0.001) << since;
}

TEST(MobWander, loses_only_who_is_far_beyond_the_chase) {
	EXPECT_FALSE(MobWander::loses(19.5, 14) || MobWander::loses(0.13, 0));
	EXPECT_TRUE(MobWander::loses(19.7, 14) && MobWander::loses(0.15, 0));
}

TEST(MobWander, a_pack_keeps_apart) {
	struct { std::vector<Vec2> others; Vec2 push; } cases[] = {
		{{{0.85, 0}}, {-0.5, 0}}, {{{1.7, 0}}, {0, 0}}, {{{0.2, 0}, {0.2, 0}, {0.2, 0}}, {-1, 0}}, {{}, {0, 0}}};
	for (auto& c : cases) EXPECT_LT(glm::distance(MobWander::separation(Vec2{0}, c.others), c.push), 1e-9) << c.push.x;
	Vec2 tie = MobWander::separation({3, 4}, {{3, 4}});
	EXPECT_TRUE(glm::length(tie) > 0.99 && (tie.x == 0 || tie.y == 0));
}
