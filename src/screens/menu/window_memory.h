// What windows remember while the game runs, until another character is played. None of it is saved.
#pragma once
#include "core/geometry.h"
#include "rules/life/shop.h"
#include "screens/widgets/wheel.h"

#include <map>

// Where the way line and the arrow lead; without a name: nowhere.
struct Destination {
	std::string id, name;
	Vec2        at{0, 0};  // x and z, m
	int         peer = 0;  // the friend to whom it leads; 0: it leads to a place
	double      near = 18; // m at which the player has arrived
};

struct WindowMemory {
	Destination      destination;
	std::vector<Shop::Sale> sales;   // the last can be undone, then the one before
	size_t           photo = 0;      // 0 is the newest
	Wheel            wheel;
	std::string      wheel_prize;    // the prize at which the wheel will stop
	std::vector<int> picked_skills;  // to be fused, in this order
	std::map<std::string, std::string> craft_tabs;  // last looked at, by workshop
	bool             only_my_level = false, only_makeable = true;  // switches of the advice pages
	std::string      item_search;    // there
};
