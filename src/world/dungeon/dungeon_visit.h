// One visit to a dungeon, from entering its area to leaving it, and the trials that the player passes during it.
#pragma once
#include "core/handle.h"

#include <string>

struct Stage;

class DungeonVisit : public Tracked {
public:
	explicit DungeonVisit(Stage& stage);

	void enter(const std::string& dungeon);
	void leave();  // also called when the player dies, climbs the tower, or another character is played
	void tick();   // counts the time of blessings and curses
	void pay_trials();  // the boss is dead: pays the trials that the player has passed
	bool in(const std::string& dungeon) const { return _dungeon == dungeon; }
	bool under_way() const { return !_dungeon.empty(); }
	const std::string& dungeon() const { return _dungeon; }  // "": none

private:
	static constexpr double SWING_WATCH = 12;  // m: hitting nothing only counts as a miss when a monster is so near

	Stage&      _stage;
	std::string _dungeon;
};
