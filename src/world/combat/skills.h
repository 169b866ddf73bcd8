// What the player can do besides ordinary blows: skills, the ultimate, food and potions.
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

	Signal<double, int&> swept;  // the ultimate strikes everything within so many m. Listeners that strike somebody add them to the count

private:
	Stage& _stage;
	Hits&  _hits;
	HitSigns& _signs;
	bool   _charging = false;  // the ultimate is being charged: no other skill can be used
	double _great_at = -999;   // real seconds when the last ultimate began
	int    _scorches = 0;

	void cast();
	void bless(const LearnedSkill& skill);
	void strike(const SkillUse& use);
	bool dazzles() const;
	void ultimate();
	void sweep(const std::string& name, int64_t damage);
	void potion();
	void eat();
	void drink();
};
