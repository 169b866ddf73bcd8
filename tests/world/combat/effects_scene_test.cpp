#include "../whole_world.h"

#include <gtest/gtest.h>

TEST(EffectsScene, raises_one_pillar_for_levels_that_come_together) {
	WholeWorld w("0");
	auto&      pillar = *w.world->scene.root().find("LevelPillar");
	w.game.player.leveled_up(1, 2);
	EXPECT_TRUE(pillar.visible);
	EXPECT_NEAR(pillar.world_at().y, w.world->stage.body.world_at().y - 0.9, 0.3);  // at the feet
	w.run(80);
	EXPECT_FALSE(pillar.visible);
	w.game.player.leveled_up(2, 3);
	EXPECT_FALSE(pillar.visible);
}
