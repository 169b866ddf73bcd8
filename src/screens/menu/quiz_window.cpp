// The magicians' trial: physics, asked by the job master.
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/quiz_maker.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "sound/sfx.h"

namespace {

Page question_window(const Desk& desk, int difficulty) {
	const QuizMaker::Question question = QuizMaker::ask(desk.game.player, difficulty);
	return {.title = fill("물리 문제 (%d단계)", question.difficulty), .rows = [&desk, question](const Page::Asked&) {
		Rows::List rows{Rows::heading(question.question)};
		for (int choice = 0; choice < int(question.choices.size()); choice++)
			rows.push_back({.text = fill("%d)  %d %s", choice + 1, question.choices[size_t(choice)], question.unit), .press = [&desk, question, choice] {
				show_outcome(desk, QuizMaker::answer(desk.game.player, question, choice));
				desk.windows.open(quiz_window(desk));
			}});
		rows.push_back(Rows::back(desk, quiz_window));
		return rows;
	}};
}

}  // namespace

Page quiz_window(const Desk& desk) {
	return {.title = "전직 시험", .rows = [&desk](const Page::Asked&) {
		Rows::List rows{Rows::heading("마법사는 주문이 아니라 물리로 싸운다. 자, 풀어 보게.")};
		for (auto& level : QuizMaker::LEVELS)
			rows.push_back({.text = fill("[%s 문제 풀기]", level.name), .value = fill("지금까지 %d개", QuizMaker::correct(desk.game.player.state, level.difficulty)),
			                .press = [&desk, &level] { desk.windows.open(question_window(desk, level.difficulty)); }});
		rows.push_back(Rows::note(fill("전체 정답 %d개", QuizMaker::correct(desk.game.player.state))));
		rows.push_back({.text = "← 그만두기", .press = [&desk] { desk.windows.close(); }});
		return rows;
	}};
}
