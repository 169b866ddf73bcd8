// Which jobs the character can take now, and what is missing for the others. One of those can be marked as the goal.
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

namespace {

void take(const Desk& desk, const Job& job) {
	desk.windows.close();
	const auto change = desk.game.player.advance_job(job.id);
	desk.toast(change ? fill("%s로 전직!", job.name) : change.reason);
	if (change) desk.wishes.job_taken(job.id);
}

// A job is for life. So the first click only shows what the job brings, and a second one takes it.
Page choice(const Desk& desk, const Job& job, Page (*back)(const Desk&)) {
	return {.title = job.name, .wary = true, .rows = [&desk, &job, back](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		Texts skills, next;
		for (const Skill& skill : data.skills)
			if (skill.job == job.id) skills.push_back(skill.req_level <= who.level() ? skill.name : fill("%s (Lv.%d)", skill.name, skill.req_level));
		for (const Job& later : data.jobs)
			if (later.base == job.id && JobSystem::is_unlocked(who, later)) next.push_back(fill("%s (Lv.%d)", later.name, later.req_level));

		Rows::List rows{Rows::heading(job.desc)};
		if (const int64_t more = round_half_away((job.growth / who.state.growth - 1) * 100); more > 0)
			rows.push_back(Rows::note(fill("체력과 공격력, 사냥 경험치가 %d%% 늘어요.", more)));
		if (!skills.empty()) rows.push_back(Rows::note("배우는 스킬: " + join(skills, ", ")));
		if (!next.empty()) rows.push_back(Rows::note("그다음 길: " + join(next, ", ")));
		rows.push_back(Rows::note("한 번 고르면 다른 길로는 못 가요.", Tok::INK_SUB));
		rows.push_back({.text = fill("[%s로 전직하기!]", job.name), .press = [&desk, &job] { take(desk, job); }});
		rows.push_back({.text = "← 더 생각해 보기", .press = [&desk, back] { desk.windows.open(back(desk)); }});
		return rows;
	}};
}

Page::Row row_of(const Desk& desk, const JobOption& job, Page (*back)(const Desk&)) {
	if (job.available) return {.text = fill("○ %s", job.name), .press = [&desk, id = job.id, back] { desk.windows.open(choice(desk, desk.game.data.jobs[id], back)); }};
	bool goal = desk.game.player.state.job_goal == job.id;
	return {.state = Page::Row::Dimmed, .text = fill("× %s — %s%s", job.name, job.reason, goal ? "   ★목표" : ""), .press = [&desk, job, goal] {
		if (goal) desk.game.player.clear_job_goal();
		else desk.game.player.set_job_goal(job.id);
		desk.toast(goal ? "목표를 지웠어요." : fill("★ [%s]를 목표로 찍었어요!\n화면 왼쪽 위에 진행도가 계속 떠요.", job.name));
	}};
}

// The workshop has deleted the character's job. It may come back, so nobody loses it unasked.
Page::Row begin_anew(const Desk& desk, Page (*back)(const Desk&)) {
	return {.text = "[초보자부터 다시 고르기]", .press = [&desk, back] {
		desk.windows.confirm("지금 직업은 만들기 창에서 지워졌다. 거기서 되돌리면 돌아온다.\n그래도 초보자부터 다시 고를까?", "다시 고르기", [&desk, back] {
			desk.game.player.give_up_job();
			desk.windows.open(back(desk));
		});
	}};
}

Page window(const Desk& desk, std::string title, bool with_hidden) {
	return {
		.title = std::move(title),
		.rows  = [&desk, with_hidden](const Page::Asked&) {
			Rows::List rows;
			if (with_hidden) {
				const bool shot = holds(desk.game.player.state.trials, TrialGauge::APPLE_TRIAL);
				rows.push_back(Rows::to(desk, "물리 문제 풀기 (마법사 계열 조건)", quiz_window));
				rows.push_back({.text = fill("궁수 시험 — 사과 쏘기%s (궁수 조건)", shot ? "  ● 합격" : ""), .press = [&desk, shot] {
					if (shot) desk.toast("교관: 사과 쏘기는 이미 합격했네. 이제 [궁수]를 고르면 돼.");
					else desk.windows.open(apple_window(desk));
				}});
			}
			rows.push_back(Rows::note("못 고르는 직업을 누르면 ★목표로 찍혀요. 왼쪽 위에 진행도가 계속 떠요."));
			auto options = desk.game.player.job_options(with_hidden);
			std::stable_partition(options.begin(), options.end(), [](auto& job) { return job.available; });  // jobs that the player can take now come first
			if (!desk.game.data.jobs.has(desk.game.player.state.job)) rows.push_back(begin_anew(desk, with_hidden ? job_master_window : job_window));
			else if (options.empty()) rows.push_back(Rows::note("아직 고를 수 있는 직업이 없네."));
			for (auto& job : options) {
				rows.push_back(row_of(desk, job, with_hidden ? job_master_window : job_window));
				if (job.available) rows.push_back(Rows::note("      " + job.desc, Tok::INK_SUB));
				const std::string how = JobSystem::how_to(desk.game.data.jobs[job.id], desk.game.platform.played_by());
				if (!job.available && !job.locked && !how.empty()) rows.push_back(Rows::note("      방법: " + how, Tok::INK_SUB));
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
