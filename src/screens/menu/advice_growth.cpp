// Advice about the character: what to do next, what they will learn, and which jobs they can reach.
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/job_system.h"
#include "rules/settings/platform.h"
#include "screens/menu/advice_pages.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"

#include <algorithm>

using Rows::List, Rows::note, Rows::heading;

static List status_rows(const Desk& desk) {
	const GameData& data = desk.game.data;
	const Player&   who  = desk.game.player;
	List rows;
	auto zones = Advice::best_zones(who.level(), data, 1);
	if (zones.empty()) rows.push_back(note("[여기서 사냥해]  갈 만한 곳을 못 찾았다. (자료 없음: zones.json)"));
	for (auto& ground : zones)
		rows.push_back(note(fill("[여기서 사냥해]  %s   마을에서 %s (x=%d, z=%d)\n내 레벨에 맞는 몹 %d종 · %s", ground.zone->name, AdvicePages::away(ground.zone->origin),
		                         ground.zone->origin.x, ground.zone->origin.z, ground.fit, Advice::danger_of(who.level(), ground.low, ground.high))));

	auto gear = Advice::next_gear(who.level(), data.items, 1);
	if (gear.empty()) rows.push_back(note("[다음 목표]  더 좋은 장비가 없다. 다 모았다!"));
	for (const Item* item : gear) {
		rows.push_back(note(fill("[다음 목표]  Lv.%d → %s%s%s", item->req_level, item->name, item->atk > 0 ? fill(" (공격 %d)", item->atk) : "", item->def > 0 ? fill(" (방어 %d)", item->def) : "")));
		for (auto& source : Advice::item_sources(item->id, data, AdvicePages::gifts())) rows.push_back(note(fill("    %s — %s", source.kind, source.text), Tok::INK_SUB));
		rows.push_back(Rows::to(desk, fill("↳ %s 자세히 보기", item->name), [id = item->id](const Desk& desk) { return AdvicePages::item(desk, id); }));
	}

	const ActiveQuest& quest = who.active_quest;
	auto open = Advice::open_quests(who.level(), data.quests, who.state.completed_quests, quest.id);
	if (!quest.empty()) rows.push_back(note(fill("[지금 하는 중]  %s", quest.title.empty() ? quest.id : quest.title)));
	std::vector<std::string> titles;
	for (size_t i = 0; i < std::min<size_t>(3, open.size()); i++) titles.push_back(open[i]->title);
	rows.push_back(note("[받아 둘 퀘스트]  " + (titles.empty() ? "지금은 없다. 레벨을 더 올려 보자." : join(titles, " · "))));

	auto skills = Advice::skills_for(who.level(), who.learnable_jobs(), data).soon;
	rows.push_back(note(skills.empty() ? "[배울 스킬]  더 배울 게 없다." : fill("[배울 스킬]  Lv.%d에 「%s」 — %s", skills.front()->req_level, skills.front()->name, skills.front()->source)));

	std::vector<std::string> bare;
	for (GearSlot slot : Advice::empty_slots(who.equipment)) bare.push_back(AdvicePages::slot_name(slot));
	rows.push_back(note("[갈아입을 것]  " + (bare.empty() ? "일곱 칸 다 찼다. 훌륭해!" : join(bare, " · ") + " 칸이 비어 있다")));
	return rows;
}

Page AdvicePages::status(const Desk& desk) {
	return {.title = "지금 내 수준", .rows = [&desk](const Page::Asked&) {
		List rows = status_rows(desk);
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}

Page AdvicePages::skills(const Desk& desk) {
	return {.title = "스킬", .rows = [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		auto line   = Advice::job_line(who.state.job, data.jobs);
		auto mine   = who.learnable_jobs();
		auto skills = Advice::skills_for(who.level(), mine, data);
		List rows;
		std::vector<std::string> names;
		for (auto& job : line) names.push_back(data.jobs.name_of(job));
		if (line.size() > 1) rows.push_back(note("내 직업 줄기: " + join(names, " ← ")));
		auto add = [&](const std::vector<const Skill*>& list) {
			for (auto* skill : list) rows.push_back(note(fill("  Lv.%-3d %s   힘 %d   ← %s", skill->req_level, skill->name, skill->power, skill->source)));
		};
		rows.push_back(heading(fill("[내가 배운 것]  %d개", skills.now.size())));
		add(skills.now);
		rows.push_back(heading(fill("[앞으로 배울 것]  %d개", skills.soon.size())));
		add(skills.soon);
		Counts others;
		for (auto& skill : data.skills)
			if (!holds(mine, skill.job)) others[skill.job]++;
		if (!others.empty()) rows.push_back(heading("[다른 직업 것도 구경]"));
		for (auto& [job, count] : others) rows.push_back(note(fill("  %s — %d개", data.jobs.name_of(job), count)));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}

Page AdvicePages::jobs(const Desk& desk) {
	return {.title = "직업", .rows = [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		auto&           from = JobSystem::TIER_LEVELS;
		List rows{heading(fill("지금 직업: %s   ·   1차 Lv.%d · 2차 Lv.%d · 3차 Lv.%d", data.jobs.name_of(who.state.job), from[1], from[2], from[3]))};
		for (int tier = 1; tier <= 3; tier++) {
			int left = from[tier] - who.level();
			rows.push_back(heading(fill("[%d차 전직 — Lv.%d부터]%s", tier, from[tier], left > 0 ? fill("   (아직 %d레벨 더)", left) : "")));
			for (auto& job : data.jobs) {
				if (job.tier != tier) continue;
				if (job.hidden && !JobSystem::is_unlocked(who, job)) {
					rows.push_back(note("  ??? (숨은 직업) — " + JobSystem::unlock_hint(job), Tok::INK_SUB));
					continue;
				}
				rows.push_back(note(fill("  %s — %s", job.name, job.desc)));
				if (!job.condition) continue;
				auto        way = JobSystem::progress(who.state, job.condition);
				const std::string how = JobSystem::how_to(job, desk.game.platform.played_by());
				rows.push_back(note(fill("      조건: %s (%d/%d)\n      방법: %s", job.condition->desc, way.have, way.need, how), Tok::INK_SUB));
			}
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}
