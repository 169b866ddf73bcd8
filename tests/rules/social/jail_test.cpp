#include "rules/social/jail.h"

#include <gtest/gtest.h>

namespace {

struct Prisoner {
	CharacterState state;
	Jail           jail{state};
	int            free = 0, again = 0;

	Prisoner() {
		state.level = 10;
		state.clock = 2000;
		jail.released.connect([this] { free++; });
		jail.time_reset.connect([this] { again++; });
	}
	void spend(double seconds, double speed) {
		for (double t = 0; t < seconds; t += 0.5) jail.tick(0.5, speed * 0.5);
	}
};

}  // namespace

TEST(Jail, keeps_one_longer_each_time) {
	struct { int earlier, level; double played, seconds; } cases[] = {
		{0, 10, 5000, 60}, {1, 10, 5000, 180}, {2, 10, 5000, 600}, {7, 10, 5000, 1200}, {3, 4, 5000, 60}, {3, 10, 899, 60}, {-4, 10, 5000, 60}};
	for (const auto& c : cases) EXPECT_EQ(Jail::sentence_for(c.earlier, c.level, c.played), c.seconds) << c.earlier;
	struct { double seconds; const char* text; } clocks[] = {{59.2, "1분 0초"}, {0.2, "1초"}, {0, "0초"}, {-3, "0초"}, {600, "10분 0초"}};
	for (const auto& c : clocks) EXPECT_EQ(Jail::time_text(c.seconds), c.text);
}

TEST(Jail, warns_twice_in_a_life) {
	Prisoner p;
	EXPECT_EQ(p.jail.warn(), "경고 (1/2) — 사람은 때리면 안 된다.");
	EXPECT_EQ(p.jail.warn(), "마지막 경고! 한 번만 더 때리면 감옥이다.");
	EXPECT_EQ(p.jail.warn(), "");
}

TEST(Jail, lets_time_run_only_for_who_moves) {
	Prisoner p;
	p.jail.send("장난");
	EXPECT_EQ(p.jail.clock_text(), "1분 0초");
	EXPECT_EQ(p.state.jail_count, 1);
	p.spend(30, 1);
	EXPECT_EQ(p.jail.clock_text(), "30초");
	p.spend(10, 0.1);
	EXPECT_EQ(p.again, 1);
	EXPECT_EQ(p.jail.clock_text(), "1분 0초");
	p.spend(50, 1);
	p.spend(10, 0);  // stands still for the last ten seconds, and must start again
	EXPECT_EQ(p.free, 0);
	p.spend(60, 1);
	EXPECT_EQ(p.free, 1);
	EXPECT_FALSE(p.jail.locked());
}

TEST(Jail, goes_on_after_loading) {
	struct { double left; bool immune; double seconds; } cases[] = {{45, false, 45}, {500, false, 180}, {0, false, 0}, {-5, false, 0}, {45, true, 0}};
	for (const auto& c : cases) {
		Prisoner p;
		p.state.jail_count = 2;
		p.state.jail_left  = c.left;
		p.jail.immune      = c.immune;
		p.jail.restore();
		EXPECT_EQ(p.jail.locked() ? p.state.jail_left : 0, c.seconds) << c.left;
		EXPECT_EQ(p.state.jail_count, 2);
	}
	Prisoner owner;
	owner.jail.immune = true;
	owner.jail.send("장난");
	EXPECT_FALSE(owner.jail.locked());
	EXPECT_EQ(owner.state.jail_count, 0);
}
