// What shows without a fight: the line of the blade, and a new level with its fanfare and its pillar of light.
#pragma once
#include "world/stage.h"

class EffectsScene : public Tracked {
public:
	explicit EffectsScene(Stage& stage);

	void build();  // behind the loading screen: whatever a first blow would have to wait for

private:
	Stage& _stage;
	double _last_level_up = -99;  // real s

	void cheer(int from, int to);
};
