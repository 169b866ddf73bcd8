// What is done with the keys beside the sword: skills, the ultimate, food and potions.
#pragma once
#include "core/signal.h"

#include <string>

class HitSigns;
class Hits;
struct LearnedSkill;
struct SkillUse;
struct Stage;

class Skills : public Tracked {
public:
	static constexpr double RANGE = 6;  // m that a skill reaches

	Skills(Stage& stage, Hits& hits, HitSigns& signs);

	Signal<double, int&> swept;  // the ultimate: m that it reaches; whoever else was struck counts up

private:
	Stage& _stage;
	Hits&  _hits;
	HitSigns& _signs;
	bool   _charging = false;  // the ultimate; no other skill meanwhile
	int    _scorches = 0;

	void cast();
	void bless(const LearnedSkill& skill);
	void strike(const SkillUse& use);
	void ultimate();
	void sweep(const std::string& name, int64_t damage);
	void potion();
	void eat();
	void drink();
};
