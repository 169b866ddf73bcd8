// One visit to a dungeon, from its rim to its rim, and the trials that it earns.
#pragma once
#include "core/handle.h"

#include <string>

struct Stage;

class DungeonVisit : public Tracked {
public:
	explicit DungeonVisit(Stage& stage);

	void enter(const std::string& dungeon);
	void leave();  // also when one dies, climbs the tower or is somebody else
	void tick();   // the deadlines of blessings
	void pay_trials();  // the boss has fallen; to whom it fought
	bool in(const std::string& dungeon) const { return _dungeon == dungeon; }
	bool under_way() const { return !_dungeon.empty(); }
	const std::string& dungeon() const { return _dungeon; }  // "": none

private:
	static constexpr double SWING_WATCH = 12;  // m: a miss counts only with a monster this near

	Stage&      _stage;
	std::string _dungeon;
};
