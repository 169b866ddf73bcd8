// Which jobs one may take, and what is missing for the others. One of those can be made the goal.
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"

namespace {

Page::Row row_of(const Desk& desk, const JobOption& job) {
	if (job.available)
		return {.text = fill("○ %s", job.name), .press = [&desk, job] {
			auto change = desk.game.player.advance_job(job.id);
			desk.toast(change ? fill("%s 로 전직!", job.name) : change.reason);
		}};
	bool goal = desk.game.player.state.job_goal == job.id;
	return {.state = Page::Row::Dimmed, .text = fill("× %s — %s%s", job.name, job.reason, goal ? "   ★목표" : ""), .press = [&desk, job, goal] {
		if (goal) desk.game.player.clear_job_goal();
		else desk.game.player.set_job_goal(job.id);
		desk.toast(goal ? "목표를 지웠어요." : fill("★ [%s] 를 목표로 찍었어요!\n화면 왼쪽 위에 진행도가 계속 떠요.", job.name));
	}};
}

Page window(const Desk& desk, std::string title, bool with_hidden) {
	return {
		.title = std::move(title),
		.rows  = [&desk, with_hidden](const Page::Asked&) {
			// for the job master: questions and the apple
			Rows::List rows{Rows::note("못 고르는 직업을 누르면 ★목표로 찍혀요. 왼쪽 위에 진행도가 계속 떠요.")};
			auto options = desk.game.player.job_options(with_hidden);
			if (options.empty()) rows.push_back(Rows::note("아직 고를 수 있는 직업이 없네."));
			for (auto& job : options) {
				rows.push_back(row_of(desk, job));
				if (!job.available && !job.how.empty()) rows.push_back(Rows::note("      방법: " + job.how, Tok::INK_SUB));
			}
			return rows;
		},
	};
}

}  // namespace

Page job_window(const Desk& desk) { return window(desk, "전직", false); }

Page job_master_window(const Desk& desk) {
	auto   options = desk.game.player.job_options(true);
	size_t secret  = size_t(std::count_if(options.begin(), options.end(), [](auto& job) { return job.locked; }));
	return window(desk, "전직소 — 배울 직업을 고르게" + (secret ? fill("  (??? %d개는 아직 비밀)", secret) : ""), true);
}
