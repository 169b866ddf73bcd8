#include <gtest/gtest.h>
#include "rules/dungeon/run_tracker.h"

TEST(RunTracker, earns_trials) {
	CharacterState state;
	RunTracker::swing(state, true);
	EXPECT_TRUE(RunTracker::earned(state).empty());
	RunTracker::begin(state, "den", 100);
	EXPECT_EQ(RunTracker::earned(state), (Texts{"unseen_dungeon"}));
	RunTracker::swing(state, true);
	RunTracker::boss_engage(state, true, 200);
	RunTracker::boss_engage(state, false, 900);
	for (double now = 214; now < 300; now += 14) {
		RunTracker::cast(state, "buff", now);
		RunTracker::tick(state, now + 5);
	}
	EXPECT_EQ(RunTracker::earned(state), (Texts{"no_miss_run", "unseen_dungeon", "final_stage"}));
	EXPECT_EQ(RunTracker::line(state), "[던전 한 판] 1발 1명중 · 아직 안 들킴 · 연주 이어짐 · 월식!");
	RunTracker::detected(state);
	RunTracker::swing(state, false);
	RunTracker::tick(state, 400);
	EXPECT_TRUE(RunTracker::earned(state).empty());
	EXPECT_TRUE(RunTracker::grant(state, "x"));
	EXPECT_FALSE(RunTracker::grant(state, "x"));
}
