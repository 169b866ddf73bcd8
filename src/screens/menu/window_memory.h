// What windows remember while the game runs, until another character takes over. Nothing of it is saved.
#pragma once
#include "rules/life/shop.h"

struct WindowMemory {
	Shop::Sale       last_sale;      // one mistake can be undone
	std::vector<int> picked_skills;  // to be fused, in this order
	bool             only_my_level = false, only_makeable = true;  // switches of the advice pages
};
