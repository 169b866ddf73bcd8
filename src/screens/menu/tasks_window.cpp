// Today's three small tasks, and the week's card with its stamps. Finished tasks are paid without asking for it.
#include "core/wall_clock.h"
#include "rules/game.h"
#include "rules/life/daily_tasks.h"
#include "rules/player/player.h"
#include "rules/sky/day_number.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"

namespace {

int64_t today(const Game& game) { return DayNumber::today(game.clock, game.player.state.tasks.day); }

}  // namespace

std::string tasks_summary(const Game& game) {
	auto tasks = DailyTasks::today_tasks(today(game), game.player.state);
	auto done  = std::count_if(tasks.begin(), tasks.end(), [&](auto& task) { return DailyTasks::is_done(task, game.player.state); });
	return fill("%d / %d 끝냄", done, tasks.size());
}

Page tasks_window(const Desk& desk) {
	return {.title = "오늘의 할 일", .rows = [&desk](const Page::Asked&) {
		const Game&           game  = desk.game;
		const CharacterState& state = game.player.state;
		int64_t               day   = today(game);
		Rows::List rows{Rows::heading("오늘 이 셋만 하면 돼. 못 해도 잃는 건 하나도 없어.")};
		for (auto& task : DailyTasks::today_tasks(day, state))
			rows.push_back(Rows::note(fill("  %s    → %d골드 · %d EXP", DailyTasks::line_of(task, state), task.reward_gold, task.reward_exp),
			                          DailyTasks::is_done(task, state) ? std::optional(Tok::GOOD) : std::nullopt));
		rows.push_back(Rows::note(fill("이번 주 도장 %d / %d — 다 모으면 보물상자(강화석 3개 + 큰 돈)!", std::min(state.tasks.stamps, DailyTasks::WEEK_GOAL), DailyTasks::WEEK_GOAL)));
		if (std::string zone = DailyTasks::hot_zone(day, game.data.zones); !zone.empty())
			rows.push_back(Rows::note(fill("오늘은 «%s»가 뜨겁다 — 거기서 잡으면 보상 +%d%%!", game.data.zones.name_of(zone), round_half_away((DailyTasks::HOT_ZONE_EXP - 1) * 100))));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}
