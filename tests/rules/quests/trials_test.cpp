#include <gtest/gtest.h>
#include <algorithm>
#include "../small_game.h"
#include "rules/quests/party_board.h"
#include "rules/quests/quiz_maker.h"
#include "rules/quests/romance.h"
#include "rules/sky/game_time.h"

TEST(TrialGauge, runs_to_and_fro_and_hits_in_the_middle) {
	const auto& steal = TrialGauge::info("steal");
	const auto& apple = TrialGauge::info("apple");
	EXPECT_EQ(TrialGauge::pos(steal, -3), 0);
	EXPECT_NEAR(TrialGauge::pos(steal, 0.5 / 0.85), 0.5, 1e-9);
	EXPECT_NEAR(TrialGauge::pos(steal, 1.5 / 0.85), 0.5, 1e-9);
	struct { const TrialGauge::Kind& kind; double at; const char* verdict; } cases[] = {
		{steal, 0, "빗나갔다!"}, {steal, 0.5, "딱 한가운데! 완벽!"}, {steal, 0.66, "성공!"}, {apple, 0.44, "성공!"}, {apple, 0.42, "빗나갔다!"}, {TrialGauge::info("?"), 0.36, "성공!"}};
	for (const auto& c : cases) EXPECT_EQ(TrialGauge::verdict_text(c.kind, c.at), c.verdict) << c.at;
}

TEST(TrialGauge, wants_three_apples_in_a_row) {
	Character who;
	int streak = 0;
	for (bool hit : {true, true, false, true, true}) EXPECT_FALSE(TrialGauge::shoot_apple(who, streak, hit).passed);
	EXPECT_TRUE(who.state.trials.empty());
	EXPECT_TRUE(TrialGauge::shoot_apple(who, streak, true).passed);
	EXPECT_EQ(who.state.trials, Texts{"apple_shot"});
}

TEST(QuizMaker, makes_the_same_question_everywhere) {
	const auto work = QuizMaker::make(7);
	EXPECT_EQ(work.choices, (std::array<int64_t, 4>{30, 20, 35, 25}));
	EXPECT_EQ(work.answer, 3);
	EXPECT_EQ(work.unit, "J");
	const auto speed = QuizMaker::make(1000);
	EXPECT_EQ(speed.choices, (std::array<int64_t, 4>{3, 6, 18, 8}));
	EXPECT_TRUE(contains(speed.question, "32 m")) << speed.question;

	for (int64_t number = -500; number < 3000; number++) {
		const auto question = QuizMaker::make(number, int(number % 8));
		auto sorted = question.choices;
		std::sort(sorted.begin(), sorted.end());
		EXPECT_GT(sorted[0], 0);
		EXPECT_EQ(std::adjacent_find(sorted.begin(), sorted.end()), sorted.end()) << number;
	}
}

TEST(QuizMaker, counts_a_hard_answer_for_the_easy_levels_too) {
	SmallGame game;
	const auto question = QuizMaker::ask(game.player, 3);
	EXPECT_NE(QuizMaker::ask(game.player, 3).question, question.question);
	EXPECT_FALSE(QuizMaker::answer(game.player, question, question.answer ^ 1).well);
	EXPECT_EQ(game.player.state.exp, 0);
	EXPECT_EQ(QuizMaker::answer(game.player, question, question.answer).toast, "정답! +60 EXP\n교관: 그래, 그게 물리다.");
	struct { int difficulty; int64_t right; } cases[] = {{0, 1}, {1, 1}, {3, 1}, {4, 0}};
	for (const auto& c : cases) EXPECT_EQ(QuizMaker::correct(game.player.state, c.difficulty), c.right) << c.difficulty;
	EXPECT_GT(game.player.level(), 1);
}

TEST(Romance, asks_again_after_a_sensible_answer) {
	Character who;
	const auto* first = &Romance::question(who.state);
	EXPECT_FALSE(Romance::answer(who, "기사", false).passed);
	EXPECT_EQ(&Romance::question(who.state), first);
	EXPECT_FALSE(Romance::answer(who, "기사", true).passed);
	EXPECT_NE(&Romance::question(who.state), first);
	EXPECT_FALSE(Romance::answer(who, "기사", true).passed);
	EXPECT_FALSE(Romance::passed(who.state));
	EXPECT_TRUE(Romance::answer(who, "기사", true).passed);
	EXPECT_TRUE(Romance::passed(who.state));
}

TEST(PartyBoard, refuses_each_application_once_a_day) {
	SmallGame game;
	Character& who = game.player;
	EXPECT_EQ(PartyBoard::ads(who.state).size(), 10u);
	EXPECT_EQ(PartyBoard::ad(3, 4).title, PartyBoard::ad(3, 4).title);
	EXPECT_NE(PartyBoard::ad(3, 4).title, PartyBoard::ad(4, 4).title);
	for (int index = 0; index < 10; index++) EXPECT_FALSE(PartyBoard::apply(who, index, game.data.jobs).toast.empty());
	for (int index : {-1, 0, 9, 10}) EXPECT_EQ(PartyBoard::apply(who, index, game.data.jobs).toast, "") << index;
	EXPECT_EQ(PartyBoard::rejected_count(who.state), 10);
	who.state.clock += GameTime::DAY_SECONDS;
	EXPECT_TRUE(PartyBoard::can_apply(who.state, 9));
	EXPECT_TRUE(contains(PartyBoard::apply(who, 9, game.data.jobs).toast, "11번. 이제는 거절이 인사처럼 들린다."));
	EXPECT_EQ(PartyBoard::endure_line(0), PartyBoard::endure_line(1));
}
