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
	int64_t     progress = 0;    // toward `count`; for a job_advance quest 0 (not yet) or 1 (done)
	int         n = 0;           // number of a repeat quest
	std::string target_monster;  // only in a repeat quest: the monster to hunt, or the one that drops what is to be collected
	std::string unknown;

	ActiveQuest() = default;
	explicit ActiveQuest(const Quest& quest) : Quest(quest) {}
};

void fields(Fields& f, LearnedSkill& skill);
void fields(Fields& f, ActiveQuest& quest);
