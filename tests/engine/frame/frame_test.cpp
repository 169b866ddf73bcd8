#include "engine/frame/frame.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {
struct Owner : Tracked {};
}  // namespace

TEST(Frame, runs_sixty_steps_a_real_second_at_any_frame_rate_and_scale) {
	struct { double rate, scale; } cases[] = {{20, 1}, {60, 1}, {144, 1}, {60, 0.02}, {7.3, 0.5}};
	for (auto [rate, scale] : cases) {
		WallClock clock;
		Frame     frame(clock);
		frame.time_scale(scale);
		int    steps = 0;
		double moved = 0, updated = 0;
		for (int i = 0; i < rate * 10; i++)
			frame.run(1 / rate, {.step = [&](double dt) { steps++, moved += dt; }, .update = [&](double dt) { updated += dt; }});
		EXPECT_NEAR(steps, 600, rate < 8 ? 17 : 1) << rate;
		EXPECT_NEAR(moved, 10 * scale, 0.3 * scale);
		EXPECT_NEAR(updated, 10 * scale, 0.1 * scale);
	}
}

TEST(Frame, drops_what_a_stall_left_behind) {
	WallClock clock;
	Frame     frame(clock);
	int       steps = 0;
	double    seconds = 0;
	Frame::Beats beats{.step = [&](double) { steps++; }, .update = [&](double dt) { seconds += dt; }};
	frame.run(0.5, beats);
	EXPECT_EQ(steps, 8);
	EXPECT_EQ(seconds, 0.5);
	frame.run(3600, beats);
	EXPECT_EQ(seconds, 1.5);
	frame.run(0, beats);
	EXPECT_EQ(steps, 16);
}

TEST(Frame, keeps_waits_until_their_owner_goes) {
	WallClock   clock;
	Frame       frame(clock);
	auto        owner = std::make_unique<Owner>();
	std::string log;
	frame.time_scale(0.5);
	frame.after(*owner, 0.1, [&] { log += "scaled "; });
	frame.after_real(*owner, 0.1, [&] { log += "real "; });
	frame.after_drawn(*owner, 2, [&] { log += "drawn "; });
	frame.next_frame(*owner, [&] { log += "next "; });
	frame.every(*owner, 0.075, [&] { log += "tick "; });
	for (int i = 0; i < 4; i++) frame.run(0.05, {.draw = [&] { log += "| "; }});
	EXPECT_EQ(log, "next | real | drawn tick | scaled | ");
	log.clear();
	owner.reset();
	for (int i = 0; i < 9; i++) frame.run(0.1, {});
	EXPECT_EQ(log, "");
}

TEST(Frame, what_begins_in_a_long_frame_has_all_its_time_before_it) {
	WallClock clock;
	Frame     frame(clock);
	Owner     owner;
	int       called = 0, next = 0;
	double    shown = -1;
	frame.run(0.9, {.update = [&](double) {
		frame.after_real(owner, 0.5, [&] { called++; });
		frame.next_frame(owner, [&] { next++; });
		frame.tween(owner).run(0.5, [&](double k) { shown = k; }, Ease::Linear);
	}});
	EXPECT_EQ(called + next, 0);
	EXPECT_EQ(shown, 0) << "but it shows its beginning";
	frame.run(0.25, {});
	EXPECT_EQ(called, 0);
	EXPECT_EQ(next, 1);
	EXPECT_EQ(shown, 0.5);
}

TEST(Tween, runs_its_steps_and_gives_way_to_a_new_one_in_its_slot) {
	WallClock clock;
	Frame     frame(clock);
	Owner     owner;
	double    x = 0, y = 0;
	bool      called = false;
	auto run = [&](double seconds) { frame.run(seconds, {}); };
	frame.tween(owner, "move").run(1, [&](double k) { x = k; }, Ease::Linear).run(0.5, [&](double k) { y = k; }, Ease::Linear, 0.5).then().call([&] { called = true; });
	run(0.75);
	EXPECT_DOUBLE_EQ(x, 0.75);
	EXPECT_DOUBLE_EQ(y, 0.5);
	run(0.25);
	EXPECT_DOUBLE_EQ(x, 1);
	EXPECT_TRUE(called);

	frame.tween(owner, "late").run(0.1, [&](double k) { y = k; }, Ease::Linear, 0.7);
	run(0.7 + 0.1);  // minus 0.7 this is a little less than 0.1, because of rounding
	EXPECT_EQ(y, 1);

	frame.tween(owner, "move").run(1, [&](double k) { x = k * 100; });
	frame.tween(owner, "move").run(1, [&](double k) { x = -k; }, Ease::BackOut);
	double lowest = 0;
	for (int i = 0; i < 20; i++) run(0.05), lowest = std::min(lowest, x);
	EXPECT_NEAR(x, -1, 1e-9);
	EXPECT_NEAR(lowest, -1.1, 0.01);
}
