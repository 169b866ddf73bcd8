// Where pad and touch screen meet the player's body: they write wishes, it writes what their buttons must know.
// Keys, mouse and held actions travel as input of the engine.
#pragma once
#include "core/geometry.h"

struct Controls {
	// Wishes.
	Vec2 move{0, 0};            // x right, y back, at most 1 long; counts when no key moves the body
	bool run = false, dive = false;
	Vec2 look{0, 0};            // radians to turn since the body last looked: x right, y down
	bool break_block = false;   // once; only while building

	// The body.
	bool locked = true;         // no input reaches it
	bool building = false, swimming = false, flying = false, riding = false;
	bool on_land = false;       // the player's own: there is something to build and to sow
	bool asked = false;         // somebody waits for a yes or no
	bool shield = false;        // a held guard is one; without it a guard is but a roll

	bool can_sink() const { return swimming || flying; }
	void turn(const Vec2& by) { look += by; }
};
