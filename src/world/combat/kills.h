// What a monster's death pays, and to whom.
#pragma once
#include "core/geometry.h"
#include "core/signal.h"
#include "rules/monsters/hunt_rush.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

class MonsterBody;
struct Stage;

class Kills : public Tracked {
public:
	Kills(Stage& stage, Signal<MonsterBody&>& slain) : _stage(stage), _slain(slain) {}

	void died(MonsterBody& monster);  // pays, then tells whoever hears of `slain`

	struct Kill {
		std::string         monster;
		std::optional<Vec3> at   = {};     // where the coins start; none: they are simply there
		bool                rare = false;
		std::string         zone = "";
		double              share = 1;     // of a party, of a minion
	};
	void grant(const Kill& kill);  // also what a host awards

	// Who has wounded which monster, by its key: a host shares the reward by it, a guest knows what it may be paid for.
	// 0 is the player here.
	struct Help {
		int64_t damage = 0;
		double  at     = 0;  // real s of the last blow
	};
	using Helpers = std::map<int, Help>;
	// Tells the others of a death and pays them. What is left for us; 0: we had no part in it.
	std::function<double(const MonsterBody&, const Helpers&)> share_out = [](auto&, auto&) { return 1.0; };
	void           note_helper(const std::string& key, int who, int64_t damage);
	const Helpers* helpers(const std::string& key) const;
	Helpers        take_helpers(const std::string& key);  // it is dead
	void           forget_helpers(const std::string& zone);

	HuntRush streak;
	double   now() const;  // real s, for the streak
	void     tick();       // each frame: tells the streak to who shows it

private:
	Stage&                         _stage;
	Signal<MonsterBody&>&          _slain;
	std::map<std::string, Helpers> _helpers;
};
