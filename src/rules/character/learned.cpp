#include "rules/character/learned.h"

void fields(Fields& f, LearnedSkill& skill) {
	fields(f, static_cast<Skill&>(skill));
	f.added("fused", skill.fused);
	f.added("materials", skill.materials);
	if (f.reading() || skill.fused) {
		f("uses", skill.uses);
		f("evolves_at", skill.evolves_at);
		f("evolved", skill.evolved);
	}
	f.rest(skill.unknown);
}

void fields(Fields& f, ActiveQuest& quest) {
	if (!f.reading() && quest.empty()) return;  // none: an empty object
	fields(f, static_cast<Quest&>(quest));
	f("progress", quest.progress);
	f.added("n", quest.n);
	f.added("target_monster", quest.target_monster);
	f.rest(quest.unknown);
}
