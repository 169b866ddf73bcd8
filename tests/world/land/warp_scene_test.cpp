#include "../whole_world.h"

#include "actors/player/player_body.h"

#include <gtest/gtest.h>

TEST(Jump, stays_black_until_all_stands_but_never_longer_than_three_seconds) {
	WholeWorld w;
	World&     world     = *w.world;
	auto       black_for = [&](const Vec3& to) {  // s
		world.warps.go(to);
		double seconds = 0;
		for (; world.warps.veiled(); seconds += 1 / 60.0) w.run(1);
		return seconds;
	};
	const double black = black_for(w.game.data.zones["rabbit_meadow"].origin);
	EXPECT_TRUE(black > 0 && black < 0.5) << black;
	EXPECT_TRUE(world.warps.all_stands());

	std::function<void(Node&)> endless = [&](Node& holder) { world.monsters.bring(holder, endless); };
	endless(world.stage.root());
	EXPECT_NEAR(black_for({1020, 0, 1020}), 3, 0.1);
}

TEST(Jump, hurts_nobody_in_the_dark) {
	WholeWorld    w;
	const Player& who = w.game.player;
	for (bool dark : {true, false}) {
		if (dark) w.world->warps.go({1020, 0, 1020});
		while (!dark && w.world->warps.veiled()) w.run(1);
		w.world->fights.hurt.harm("가시", {1020, 0, 1022}, 5);
		EXPECT_EQ(who.hp == who.hp_max, dark);
	}
}
