#include "actors/sight.h"
#include "engine/scene/bodies.h"

#include <gtest/gtest.h>

TEST(Sight, walls_hide_creatures_and_posts_do_not) {
	struct { Vec3 size; const char* group; bool sees; } cases[] = {
		{{4, 3, 0.3}, "", false}, {{0.4, 3, 0.4}, "", true}, {{1.5, 3, 1.5}, "npc", true}, {{9, 0.5, 1}, "", true}};
	for (auto& c : cases) {
		Scene scene;
		auto& thing = scene.root().make<StaticBody>("Thing", std::vector{Collider::box(c.size)}, Vec3{0, c.size.y / 2, 0});
		if (*c.group) thing.join(c.group);
		scene.root().make<CharacterBody>("Wolf", 1.8, 0.9, Vec3{0, 0.9, 2});
		EXPECT_EQ(sees(scene, {0, 1, 4}, {0, 1, -4}), c.sees) << c.size.x << c.group;
	}
}
