// Five things that a newcomer tries once, listed on the screen until each is done.
#pragma once
#include "core/handle.h"

struct Stage;

class Practice : public Tracked {
public:
	explicit Practice(Stage& stage);

	void start();
	void tick();            // every frame
	bool forgives() const;  // who is told to swing may hit somebody: no blow counts as one now

private:
	Stage& _stage;
	double _over_at = -100;  // real s

	void show();
};
