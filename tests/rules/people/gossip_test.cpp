#include "rules/people/gossip.h"

#include <gtest/gtest.h>

#include "core/text.h"
#include "rules/people/rumour_words.h"
#include "rules/sky/game_time.h"

namespace {

constexpr const char* HEARSAY[] = {"died_to", "gear_broke", "lost_gold", "jailed", "scammed", "cheap_sale", "junk_catch", "big_fish", "boss_kill", "level_up",
	"attend_streak", "attend_full", "pet_named", "pet_hatched"};

struct Village {
	CharacterState state;
	Gossip         gossip{state};

	void on_day(int day) { state.clock = day * GameTime::DAY_SECONDS + 5; }
};

}  // namespace

TEST(Gossip, remembers_six_things_for_three_days) {
	Village v;
	v.gossip.record("dance");
	EXPECT_TRUE(v.state.rumors.empty());
	v.on_day(4);
	v.gossip.record("level_up", {"", "", 10});
	v.on_day(6);
	v.gossip.record("level_up", {"", "", 10});
	ASSERT_EQ(v.state.rumors.size(), 1u);
	EXPECT_EQ(v.state.rumors[0].day, 6);
	for (int level : {15, 20, 25, 30, 35, 40}) v.gossip.record("level_up", {"", "", level});
	ASSERT_EQ(v.state.rumors.size(), 6u);
	EXPECT_EQ(v.state.rumors[0].facts.num, 15);
	v.on_day(8);
	v.gossip.prune();
	EXPECT_EQ(v.state.rumors.size(), 6u);
	v.on_day(9);
	v.gossip.prune();
	EXPECT_FALSE(v.gossip.pick("aunt"));
}

TEST(Gossip, blows_numbers_up) {
	struct { int64_t number; int hops; int64_t told; } cases[] = {{37, 3, 370}, {123, 1, 250}, {45, 2, 230}, {0, 3, 0}, {-5, 3, -5}, {1234, 0, 1200}, {9, 3, 90}};
	for (const auto& c : cases) EXPECT_EQ(Gossip::blown_up(c.number, c.hops), c.told) << c.number;
	EXPECT_GT(Gossip::blown_up(INT64_MAX, 3), 0);
}

// Tells every kind of rumour by every villager: no slot may stay unfilled, and each sentence must fit into a bubble.
TEST(Gossip, tells_every_rumour_in_a_line) {
	for (const char* kind : HEARSAY) {
		ASSERT_TRUE(RumourWords::kind(kind)) << kind;
		for (const char* npc : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l"}) {
			Village v;
			v.state.name = "철수";
			v.gossip.record(kind, {"쥐", "검", 12});
			const std::string line = v.gossip.line(v.state.rumors[0], npc);
			EXPECT_EQ(line, v.gossip.line(v.state.rumors[0], npc));
			EXPECT_FALSE(line.empty() || contains(line, "{") || contains(line, "철수")) << line;
			EXPECT_LE(length(line), 60u) << line;
			EXPECT_FALSE(Gossip::reply(v.state.rumors[0], npc).empty());
		}
	}
}

TEST(Gossip, writes_the_particle_that_fits) {
	const RumourWords::Slots slots{"곰탕 특", "토끼", "", "3", "봤대."};
	struct { const char *text, *filled; } cases[] = {
		{"{who:이/가} {target:을/를} {verb}", "곰탕 특이 토끼를 봤대."}, {"{item:을/를}{num}", "3"}, {"{what}a{who:x}", "a곰탕 특"}, {"open {who", "open {who"}};
	for (const auto& c : cases) EXPECT_EQ(RumourWords::fill_slots(c.text, slots), c.filled);
}

TEST(Gossip, gives_titles_to_who_is_talked_about) {
	Village v;
	std::string titles;
	v.gossip.title_earned.connect([&](std::string title) { titles += title + "|"; });
	v.gossip.record("jailed");
	v.gossip.record("jailed");
	EXPECT_EQ(titles, "감옥에 눌러앉은 자|");
}
