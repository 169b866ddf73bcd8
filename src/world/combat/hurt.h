// What monsters do to the player: dodged, stopped by the shield, or felt; and what comes after the last blow.
#pragma once
#include "core/geometry.h"
#include "core/signal.h"

#include <string>

class HitSigns;
class MonsterBody;
struct Stage;

class Hurt : public Tracked {
public:
	static constexpr double DOWN = 2;  // s until one wakes in the village

	Hurt(Stage& stage, HitSigns& signs, Signal<>& fell);

	void struck(MonsterBody& by);
	void smacked(const MonsterBody& by, int64_t damage);  // in its host's world, where neither shield nor dodge is seen
	void called(MonsterBody& by, const std::string& whom, const Vec3& where);  // a summoner wants company

private:
	Stage&      _stage;
	HitSigns&   _signs;
	Signal<>&   _fell;
	std::string _last_hit_by;
	int         _life = 0;  // another character, or another save, ends the wait for a revival

	void fall();
	void wake();
};
