#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/player/tutorial.h"

TEST(Tutorial, leads_from_a_name_to_the_first_quest) {
	SmallGame game;
	Tutorial& tutorial = game.tutorial;
	int finished = 0;
	tutorial.finished.connect([&] { ++finished; });

	EXPECT_FALSE(tutorial.submit_name(" ", game.names).ok);
	EXPECT_EQ(tutorial.step(), Tutorial::Step::Name);
	EXPECT_TRUE(tutorial.submit_name(" 철수 ", game.names).ok);
	EXPECT_EQ(tutorial.submit_name("영희", game.names).reason, "이미 이름은 정했잖나.");
	EXPECT_EQ(tutorial.next_line().index, -1);
	tutorial.ack_controls();
	EXPECT_TRUE(contains(tutorial.next_line().text, "철수"));
	for (int i = 1; i <= 3; ++i) {
		const Tutorial::Line line = tutorial.next_line();
		EXPECT_EQ(line.index, i);
		EXPECT_EQ(line.last, i == 3);
		EXPECT_FALSE(contains(line.text, "{"));
	}
	EXPECT_EQ(finished, 1);
	EXPECT_TRUE(tutorial.next_line().last && !tutorial.is_active());
	EXPECT_EQ(tutorial.grant_rewards(game.player).id, "tails");
	EXPECT_EQ(game.player.state.name, "철수");
	EXPECT_EQ(game.player.count_of("wooden_club"), 1);
}

TEST(Tutorial, counts_each_exercise_once) {
	Tutorial tutorial;
	int finished = 0;
	tutorial.practice_finished.connect([&] { ++finished; });
	EXPECT_FALSE(tutorial.mark("move"));
	tutorial.start_practice();
	EXPECT_TRUE(tutorial.mark("move"));
	EXPECT_FALSE(tutorial.mark("move") || tutorial.mark("swim"));
	tutorial.mark("talk");
	EXPECT_EQ(join(tutorial.practice_lines(PlayedBy::Keys), "\n"),
	          "하나씩 해 보자! (2/5)\n  ● 걸어 보기 (WASD)\n  ○ 뛰어 보기 (Space)\n  ○ 휘둘러 보기 (좌클릭)\n  ● 사람에게 말 걸기 (Enter)\n  ○ 가방 열어 보기 (I)");
	for (const char* task : {"jump", "attack", "bag"}) tutorial.mark(task);
	EXPECT_EQ(finished, 1);
	EXPECT_TRUE(tutorial.practice_lines(PlayedBy::Fingers).empty());
}

TEST(LandGuide, hints_at_the_first_open_step) {
	CharacterState state;
	const std::string first = LandGuide::hint(state, PlayedBy::Fingers);
	EXPECT_EQ(LandGuide::mark(state, "warp", PlayedBy::Fingers), first);
	EXPECT_EQ(LandGuide::mark(state, "warp", PlayedBy::Fingers), "");
	EXPECT_EQ(LandGuide::mark(state, "swim", PlayedBy::Fingers), "");
	EXPECT_NE(LandGuide::mark(state, "find", PlayedBy::Fingers), first);
	LandGuide::mark(state, "buy", PlayedBy::Fingers);
	EXPECT_EQ(LandGuide::mark(state, "build", PlayedBy::Fingers), "");
}
