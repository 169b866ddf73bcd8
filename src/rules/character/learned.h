// The skills that a character has learned and the quest that it has taken. They are copies of the content's records,
// because the character changes them.
#pragma once
#include "rules/content/records.h"

struct LearnedSkill : Skill {
	bool        fused = false;
	std::vector<std::string> materials;  // skills that it was fused from
	int         uses = 0;
	int         evolves_at = 999999;  // a fused skill turns into a better one, once, after so many uses
	bool        evolved = false;
	std::string unknown;

	LearnedSkill() = default;
	explicit LearnedSkill(const Skill& skill) : Skill(skill) {}
};

struct ActiveQuest : Quest {
	int64_t     progress = 0;    // toward `count`; a job_advance quest knows 0 and 1
	int         n = 0;           // number of a repeat quest
	std::string target_monster;  // of a repeat quest, also when it collects
	std::string unknown;

	ActiveQuest() = default;
	explicit ActiveQuest(const Quest& quest) : Quest(quest) {}
};

void fields(Fields& f, LearnedSkill& skill);
void fields(Fields& f, ActiveQuest& quest);
