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

struct Walk {
	double usual, longest;  // ms: 99 % of the frames take less; all but three do, because new land comes more often than that
	bool   hitches() const { return usual > 8 * SLOWER || longest > 25 * SLOWER; }
};

// Two minutes at ten metres a second, from the village on.
Walk walk(WholeWorld& w, const Vec3& way) {
	std::vector<double> took;
	w.world->warps.go(way * 60.0);
	for (int i = 0; i < 120 * 60; i++) {
		w.world->stage.body.warp_to(w.world->stage.terrain.snap(way * (60 + i / 6.0), 1));
		double begin = busy_ms();
		w.run(1);
		took.push_back(busy_ms() - begin);
		if (took.back() > 8 * SLOWER) took.back() = fair_ms(took.back());
	}
	std::sort(took.begin(), took.end());
	return {took[took.size() * 99 / 100], took[took.size() - 4]};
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
		Walk best = walk(w, way);
		for (int again = 0; again < 2 && best.hitches(); again++) {  // land that hitches does so each time, a busy machine doesn't
			const Walk next = walk(w, way);
			best = {std::min(best.usual, next.usual), std::min(best.longest, next.longest)};
		}
		std::printf("99 %% of the frames take less than %.1f ms, all but three less than %.1f ms\n", best.usual, best.longest);
		EXPECT_FALSE(best.hitches());
	}
	w.game.clock.stop();
	EXPECT_EQ(at_lake(), before);
}
