// What shows without a fight: the line of the blade, and a new level with its fanfare and its pillar of light.
#pragma once
#include "world/stage.h"

class EffectsScene : public Tracked {
public:
	explicit EffectsScene(Stage& stage);

	void build();  // call it behind the loading screen: makes everything for which the first blow would have to wait

private:
	Stage& _stage;
	double _last_level_up = -99;  // real s

	void cheer(int from, int to);
};
