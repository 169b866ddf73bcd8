// Long ways on foot: the land grows ahead of the player without a hitch, and behind nothing is left over.
#include "../../reference.h"
#include "../whole_world.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>

namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr double SLOWER = 10;
#else
constexpr double SLOWER = 1;
#endif

// How long this thread has worked. Other programs on the machine don't count.
double busy_ms() {
	timespec t{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
	return double(t.tv_sec) * 1e3 + double(t.tv_nsec) * 1e-6;
}

// About how long the frame would have taken on an idle machine.
double fair_ms(double took) {
	double          begin = busy_ms();
	volatile double kept  = reference_work();
	(void)kept;
	return took / std::max(1.0, (busy_ms() - begin) / 0.17);
}

}  // namespace

TEST(LongWalk, never_hitches_and_leaves_nothing_behind) {
	WholeWorld w("1");
	World&     world   = *w.world;
	auto       at_lake = [&] {  // goes to the lake and waits until everything is built there, and everything else was removed
		w.set_time(0, 12);  // some dungeons stand only at night
		world.warps.go({1020, 0, 1020});
		while (world.warps.veiled()) w.run(1);
		Node* here = world.sites.holder(WorldMap::chunk_of(1020, 1020));
		EXPECT_TRUE(here && here->children().size() > 3) << "whoever arrives would see it come";
		w.run(1200);
		int count = world.stage.scene.node_count();  // without monsters: how many there are depends on who else was near
		for (auto& monster : world.monsters.all())
			if (monster) monster->each([&](Node&) { count--; });
		return count;
	};
	w.game.player.state.level = 100;  // all gates stand open
	int before = at_lake();
	w.game.clock = {};  // the real one: building has so many milliseconds a frame
	for (Vec3 way : {Vec3{1, 0, 0}, Vec3{-0.6, 0, 0.8}, Vec3{0, 0, -1}}) {
		std::vector<double> took;
		world.warps.go(way * 60.0);
		for (int i = 0; i < 120 * 60; i++) {  // two minutes at ten metres a second
			world.stage.body.warp_to(world.stage.terrain.snap(way * (60 + i / 6.0), 1));
			double begin = busy_ms();
			w.run(1);
			took.push_back(busy_ms() - begin);
			if (took.back() > 8 * SLOWER) took.back() = fair_ms(took.back());
		}
		std::sort(took.begin(), took.end());
		EXPECT_LT(took[took.size() * 99 / 100], 8 * SLOWER);
		EXPECT_LT(took[took.size() - 4], 25 * SLOWER);  // ignores the three longest frames: the machine may have been busy. New land comes more often than that, so it would still be found
	}
	w.game.clock.stop();
	EXPECT_EQ(at_lake(), before);
}
