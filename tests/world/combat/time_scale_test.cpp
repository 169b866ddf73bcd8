#include "world/combat/time_scale.h"

#include <gtest/gtest.h>

namespace {

struct Arena {
	WallClock   clock;
	Frame       frame{clock};
	Environment air;
	Hardware    hardware;
	Platform    platform{Folders{}, hardware};
	std::unique_ptr<TimeScale> time;

	Arena() {
		clock.stop_at(0, 100'000'000);
		platform.juice_level = 1;
		time = std::make_unique<TimeScale>(frame, air, platform);
	}
	double after(double seconds) {  // the scale then
		clock.advance(seconds);
		time->tick();
		return frame.time_scale();
	}
};

}  // namespace

TEST(TimeScale, a_blow_stops_the_world_for_a_moment) {
	Arena a;
	a.time->hitstop("hit");
	EXPECT_EQ(a.frame.time_scale(), 0.02);  // at once
	EXPECT_EQ(a.after(0.04), 0.02);
	EXPECT_EQ(a.after(0.02), 1);
}

TEST(TimeScale, blows_in_a_row_do_not_freeze_it_for_good) {
	struct { double pause; double scale; } cases[] = {{0.06, 1}, {0.08, 0.02}};
	for (auto [pause, scale] : cases) {
		Arena a;
		a.time->hitstop("hit");
		a.after(0.05 + pause);
		a.time->hitstop("hit");
		EXPECT_EQ(a.frame.time_scale(), scale) << pause;
	}
	Arena a;
	a.time->hitstop("hit");
	a.after(0.02);
	a.time->hitstop("kill");  // this hitstop ends later than the one that is running
	EXPECT_EQ(a.after(0.09), 0.02);
	EXPECT_EQ(a.after(0.02), 1);
}

TEST(TimeScale, a_dead_boss_freezes_then_slows) {
	Arena a;
	a.time->hitstop("kill");
	a.time->hitstop("boss");
	a.time->slowmo("boss");
	EXPECT_EQ(a.after(0.19), 0.02);
	EXPECT_DOUBLE_EQ(a.after(0.02), 0.3);
	EXPECT_DOUBLE_EQ(a.after(0.58), 0.3);
	EXPECT_EQ(a.after(0.02), 1);
}

TEST(TimeScale, flashes_follow_the_players_wish) {
	struct { double juice, peak; } cases[] = {{1, 1.22}, {0.6, 1.0792}, {0, 1}};
	for (auto [juice, peak] : cases) {
		Arena a;
		a.platform.juice_level = juice;
		a.time->flash("skill");
		a.after(0.03);
		EXPECT_NEAR(a.air.brightness, peak, 1e-3) << juice;
		a.after(0.13);
		EXPECT_EQ(a.air.brightness, 1);
	}
}

TEST(TimeScale, leaves_time_as_it_found_it) {
	Arena a;
	a.time->hitstop("ult");
	a.time->flash("ult");
	a.after(0.03);
	a.time.reset();
	EXPECT_EQ(a.frame.time_scale(), 1);
	EXPECT_EQ(a.air.brightness, 1);
}
