// What the death of a monster pays, and to whom.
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

	void died(MonsterBody& monster);  // pays the reward, then sends `slain`

	struct Kill {
		std::string         monster;
		std::optional<Vec3> at   = {};     // the place from which the coins fly to the player; none: they don't fly
		bool                rare = false;
		std::string         zone = "";
		double              share = 1;     // × the reward: less for a member of a party, and for a minion
	};
	void grant(const Kill& kill);  // also what a host awards

	// Who has wounded which monster, by the monster's key. A host uses it to share the reward; a guest to know which
	// rewards it may accept. Player 0 is the one at this machine.
	struct Help {
		int64_t damage = 0;
		double  at     = 0;  // real s of the last blow
	};
	using Helpers = std::map<int, Help>;
	// Tells the other players of a death and pays them. Returns the share that is left for the player here; 0 when they
	// had no part in it.
	std::function<double(const MonsterBody&, const Helpers&)> share_out = [](auto&, auto&) { return 1.0; };
	void           note_helper(const std::string& key, int who, int64_t damage);
	const Helpers* helpers(const std::string& key) const;
	Helpers        take_helpers(const std::string& key);  // the monster is dead: returns who has helped, and forgets it
	void           forget_helpers(const std::string& zone);

	HuntRush streak;
	double   now() const;  // real s, for the streak
	void     tick();       // each frame: tells the display about the hunting streak

private:
	Stage&                         _stage;
	Signal<MonsterBody&>&          _slain;
	std::map<std::string, Helpers> _helpers;
};
