// Five things that a new player is asked to try, listed on the screen until all are done.
#pragma once
#include "core/handle.h"
#include "rules/settings/platform.h"

struct Stage;

class Practice : public Tracked {
public:
	explicit Practice(Stage& stage);

	void start();
	void tick();            // every frame
	bool forgives() const;  // true while the player is asked to try a blow: then hitting a villager isn't punished

private:
	Stage&   _stage;
	double   _over_at = -100;            // real s
	PlayedBy _told_to = PlayedBy::Keys;  // for which the list is written

	void show();
};
