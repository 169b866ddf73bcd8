// The skills that the character has learned. One is put on the skill key; two or three can be fused into a new one.
#include "rules/combat/skill_effects.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"

#include <algorithm>

namespace {

std::string about(const Player& who, const Skill& skill) {
	const std::string does = SkillEffects::effect_line(SkillEffects::effect_of(skill.tags, skill.power, who.hp_max));
	return join(does.empty() ? std::vector{skill.source} : std::vector{does, skill.source}, "  ·  ");
}

void choose_first(const Desk& desk) {
	std::vector<int>& picked = desk.memory.picked_skills;
	if (picked.empty()) return;
	Player& who        = desk.game.player;
	who.selected_skill = picked.front();
	picked.clear();
	if (auto* skill = who.current_skill()) desk.toast(fill("스킬 장착: %s", skill->name));
}

void fuse(const Desk& desk) {
	auto fused = desk.game.player.fuse_skills(std::exchange(desk.memory.picked_skills, {}));
	desk.toast(fused ? fill("새 스킬 탄생: %s", fused.skill.name) : fused.reason);
}

// Asks before fusing, because the old skills are gone afterwards. They are learned again at the next level.
void ask_to_fuse(const Desk& desk) {
	std::vector<std::string> names;
	for (int picked : desk.memory.picked_skills) names.push_back(desk.game.player.skills[size_t(picked)].name);
	if (names.size() < 2) return fuse(desk);  // fuse() tells what is missing
	desk.windows.confirm(fill("%s — 섞으면 이 스킬들은 사라진다. 나중에 다시 배우지만, 섞은 건 못 되돌린다. 정말 섞을까?", join(names, " + ")), "융합!", [&desk] {
		fuse(desk);
		desk.windows.open(skills_window(desk));
	});
}

Rows::List rows_of(const Desk& desk) {
	const Player&     who    = desk.game.player;
	std::vector<int>& picked = desk.memory.picked_skills;
	std::erase_if(picked, [&](int number) { return number >= std::ssize(who.skills); });  // the numbers may come from another character
	Rows::List rows;
	if (who.skills.empty()) rows.push_back(Rows::note("배운 스킬이 없다."));
	for (int i = 0; i < std::ssize(who.skills); i++) {
		const LearnedSkill& skill = who.skills[size_t(i)];
		bool chosen = std::find(picked.begin(), picked.end(), i) != picked.end();
		rows.push_back({
			.text  = fill("%s%s%s  위력 %d%s", chosen ? "◉ " : "○ ", skill.fused ? "★" : "", skill.name, skill.power, i == who.selected_skill ? "  ←지금 쓰는 것" : ""),
			.press = [&picked, i, chosen] { chosen ? void(std::erase(picked, i)) : picked.push_back(i); },
		});
		if (const std::string does = about(who, skill); !does.empty()) rows.push_back(Rows::note("      " + does, Tok::INK_SUB));
	}
	rows.push_back({.text = "[이 스킬을 장착] 고른 것 중 첫 번째", .press = [&desk] { choose_first(desk); }});
	rows.push_back({.text = "[융합!] — 재료는 사라진다. 되돌릴 수 없다.", .press = [&desk] { ask_to_fuse(desk); }});
	return rows;
}

}  // namespace

Page skills_window(const Desk& desk) {
	return {.title = "기술 융합", .rows = [&desk](const Page::Asked&) { return rows_of(desk); }};
}
