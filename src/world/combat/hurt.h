// What hurts the player: a monster's blow may be dodged or stopped by the shield, all else is felt. And what comes after
// the last blow.
#pragma once
#include "core/geometry.h"
#include "core/signal.h"

#include <string>

class HitSigns;
class MonsterBody;
struct Stage;

class Hurt : public Tracked {
public:
	static constexpr double DOWN = 2;    // s until one wakes in the village
	static constexpr double FIRM = 0.8;  // s after a push in which no other one moves the player: else a crowd could hold somebody in a corner for good

	Hurt(Stage& stage, HitSigns& signs, Signal<>& fell);

	void struck(MonsterBody& by);
	// Neither shield nor dodge stops this: a trap, or a blow that another player's game has told of. `by`: who or what it is,
	// as the player reads it.
	void harm(const std::string& by, const Vec3& from, int64_t damage);
	void called(MonsterBody& by, const std::string& whom, const Vec3& where);  // the summoner `by` calls the monster `whom`

private:
	Stage&      _stage;
	HitSigns&   _signs;
	Signal<>&   _fell;
	std::string _last_hit_by;
	double      _pushed_at = -FIRM;  // s
	int         _life = 0;  // another character, or another save, ends the wait for a revival

	void fall();
	void wake();
};
