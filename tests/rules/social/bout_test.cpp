#include <gtest/gtest.h>
#include "core/random.h"
#include "rules/social/bout.h"

#include <deque>
#include <optional>

namespace {

struct Robot {
	Duel duel;
	Bout bout{duel};
	std::optional<bool> won;
	int  rounds = 0;
};

// Two players on a slow line, which the test can cut.
struct Arena {
	struct Letter { double at; int to; Bout::Word word; };

	Robot              robots[2];
	std::deque<Letter> line;
	double             now = 0, delay = 0.3;
	bool               cut = false;
	static constexpr int IDS[2] = {1, 555};

	Arena() {
		for (int i = 0; i < 2; i++) {
			Robot& one       = robots[i];
			one.bout.me      = IDS[i];
			one.bout.my_level = 5 + 9 * i;
			one.bout.tell    = [this, i](int to, const Bout::Word& word) {
				EXPECT_EQ(to, IDS[1 - i]);
				if (!cut) line.push_back({now + delay, 1 - i, word});
			};
			one.bout.over.connect(one.bout, [&one](bool i_won, std::string) { one.won = i_won; });
			one.bout.round_over.connect(one.bout, [&one](bool, std::string) { one.rounds++; });
		}
	}
	Bout::Rival other(int i) const { return {IDS[1 - i], "로봇", robots[1 - i].bout.my_level, 2}; }
	void pass(double seconds) {
		for (double end = now + seconds; now < end;) {
			now += 0.05;
			while (!line.empty() && line.front().at <= now) {
				const Letter letter = line.front();
				line.pop_front();
				if (!cut) robots[letter.to].bout.hear(other(letter.to), letter.word);
			}
			for (auto& one : robots) one.bout.tick(0.05);
		}
	}
	bool start() {
		robots[0].won = robots[1].won = {};
		robots[0].bout.ask(other(0));
		pass(0.5);
		robots[1].bout.answer(true);
		pass(0.5);
		return robots[0].bout.fighting() && robots[1].bout.fighting();
	}
	bool idle() const { return robots[0].duel.state == Duel::None && robots[1].duel.state == Duel::None; }
};

}  // namespace

TEST(Bout, tells_both_the_same_story_a_thousand_times) {
	Arena  arena;
	Random dice(24);
	int    cuts = 0, quits = 0;
	for (int i = 0; i < 1000; i++) {
		ASSERT_TRUE(arena.start()) << i;
		const int64_t temper = dice.whole(0, 9);
		for (int frame = 0; frame < 5000 && !arena.idle(); frame++) {
			for (auto& robot : arena.robots) {
				const int64_t deed = dice.whole(0, temper < 3 ? 2000 : 40);
				if (deed < 5) robot.bout.strike(dice.whole(0, 300));
				else if (deed == 5) robot.bout.sweep();
				else if (deed == 6 && temper > 7) quits++, robot.bout.give_up("");
				else if (deed == 7) robot.bout.ask(arena.other(&robot == &arena.robots[1])), robot.bout.answer(true);  // everything at once
			}
			if (temper == 5 && frame == 60 && !arena.idle()) {
				arena.cut = true, cuts++;
				arena.pass(6);
				arena.robots[0].bout.lose_sight(555), arena.robots[1].bout.lose_sight(1);
			}
			arena.pass(0.05);
		}
		ASSERT_TRUE(arena.idle()) << i;
		ASSERT_TRUE(arena.robots[0].won && arena.robots[1].won) << i;
		ASSERT_TRUE(arena.cut || *arena.robots[0].won != *arena.robots[1].won) << i << " temper " << temper;
		arena.cut = false;
		arena.line.clear();
		arena.pass(1);
	}
	EXPECT_GT(cuts, 20);
	EXPECT_GT(quits, 100);
}

TEST(Bout, begins_when_both_ask_at_once) {
	Arena arena;
	for (int i : {0, 1}) arena.robots[i].bout.ask(arena.other(i));
	arena.pass(1);
	EXPECT_TRUE(arena.robots[0].bout.fighting() && arena.robots[1].bout.fighting());
	EXPECT_EQ(arena.robots[0].duel.tag(), arena.robots[1].duel.tag());
	EXPECT_EQ(arena.robots[0].duel.tag(), 1001 * 100 + 1);
}

TEST(Bout, minds_what_others_claim) {
	Arena arena;
	ASSERT_TRUE(arena.start());
	Robot&      me   = arena.robots[0];
	Bout::Rival they = arena.other(0);
	const int64_t tag = me.duel.tag();
	struct { Bout::Word word; double away; int hp; } cases[] = {
		{{Bout::Word::Hit, tag, 1'000'000}, 2, 105 - 37}, {{Bout::Word::Hit, tag, 10}, 2, 105 - 37},  // within 0.04 s
		{{Bout::Word::Hit, tag, 10}, 6.5, 105 - 37}, {{Bout::Word::Hit, tag + 1, 10}, 2, 105 - 37}, {{Bout::Word::Hit, tag, 0}, 6, 105 - 40},
		{{Bout::Word::Ult, tag}, 99, 105 - 75}, {{Bout::Word::Verdict, tag, 0, false}, 2, 105 - 75}};  // I am the referee
	for (size_t i = 0; i < std::size(cases); i++) {
		they.away = cases[i].away;
		me.bout.hear(they, cases[i].word);
		EXPECT_EQ(me.duel.me.hp, cases[i].hp) << i;
		if (i != 0) arena.pass(0.05);
	}
	Bout::Rival stranger{77, "남", 1, 1};
	std::vector<int> told;
	me.bout.tell = [&](int to, const Bout::Word& word) { told.push_back(word.kind == Bout::Word::Decline ? to : -1); };
	for (int i = 0; i < 3; i++) me.bout.hear(stranger, {Bout::Word::Hit, 5, 5});
	me.bout.hear(stranger, {Bout::Word::Request});
	EXPECT_EQ(told, (std::vector<int>{77, 77}));
	EXPECT_TRUE(me.bout.fighting());
}
