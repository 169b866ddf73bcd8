// How evenly others walk, however unevenly their news comes.
#include "core/random.h"
#include "net/trail.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace {

// A player walks along x at 6 m/s for 20 s, and then stands still. This notes how others see them, from the third
// second on.
struct Seen {
	double slowest = 1e9, fastest = 0, back = 0, behind = 0;  // m/s while they walk, m, s
	Vec3   end{0};

	Seen(double hz, double delay, double jitter, double loss) {
		struct Mail { double at; Snapshot news; };
		std::vector<Mail> mail;
		Random            dice(7);
		Trail             trail;
		double            last = 0;
		for (int frame = 0; frame < 60 * 24; frame++) {
			const double now = frame / 60.0, x = 6 * std::min(now, 20.0);
			if (frame % int(60 / hz) == 0 && dice.real() >= loss)
				mail.push_back({now + delay + jitter * dice.real(-1, 1), {.at = {x, 0, 0}, .moving = now < 20, .moment = frame * 1000 / 60 % Snapshots::MOMENTS}});
			for (auto one = mail.begin(); one != mail.end();) {
				if (one->at > now) { ++one; continue; }
				trail.take(one->news);
				one = mail.erase(mail.begin(), one + 1);  // unreliable messages: when a newer one has arrived, the older ones are dropped
			}
			trail.tick(1 / 60.0);
			const double speed = (trail.now().at.x - last) * 60;
			last               = trail.now().at.x;
			if (now > 3 && now < 20) slowest = std::min(slowest, speed), fastest = std::max(fastest, speed), behind = std::max(behind, (x - last) / 6);
			if (now > 3) back = std::max(back, -speed / 60);
		}
		end = trail.now().at;
	}
};

}  // namespace

TEST(Trail, walks_evenly_over_bad_lines) {
	struct { const char* line; double hz, delay, jitter, loss, slowest, fastest, behind; } cases[] = {
		{"a good one", 20, 0.01, 0, 0, 5.9, 6.1, 0.1},
		{"the relay", 5, 0.05, 0.02, 0, 5.3, 6.5, 0.4},
		{"a bad one", 20, 0.2, 0.1, 0.1, 4.8, 7.5, 0.45},
		{"a bad one with the relay", 5, 0.2, 0.1, 0.1, 3.2, 7.5, 0.7},
	};
	for (auto& [line, hz, delay, jitter, loss, slowest, fastest, behind] : cases) {
		Seen seen(hz, delay, jitter, loss);
		EXPECT_GE(seen.slowest, slowest) << line;
		EXPECT_LE(seen.fastest, fastest) << line;
		EXPECT_LE(seen.behind, behind) << line;
		EXPECT_LE(seen.back, 0.05) << line;
		EXPECT_NEAR(seen.end.x, 120, 0.01) << line;
	}
}

TEST(Trail, a_warp_is_no_way) {
	Trail trail;
	auto  go = [&](double x, int moment) {
		trail.take({.at = {x, 0, 0}, .moment = moment});
		double between = 0;
		for (int i = 0; i < 60; i++) {
			trail.tick(1 / 60.0);
			if (double now = trail.now().at.x; now > 1 && now < 499) between++;
		}
		return between;
	};
	EXPECT_EQ(go(0, 59'500) + go(0.5, 500) + go(500, 1500), 0);
	EXPECT_EQ(trail.now().at.x, 500);
}
