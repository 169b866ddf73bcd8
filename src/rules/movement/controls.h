// What gamepad, touch screen and the player's body tell each other: the first two write what the player wants, the body
// writes what their buttons must know. Keys, mouse and held actions go through the engine's Input.
#pragma once
#include "core/geometry.h"

struct Controls {
	// Wishes.
	Vec2 move{0, 0};            // x right, y back, at most 1 long; counts when no key moves the body
	bool run = false, dive = false;
	Vec2 look{0, 0};            // radians to turn since the body last looked: x right, y down
	bool break_block = false;   // once; only while building

	// The body.
	bool locked = true;         // no input reaches the body
	bool building = false, swimming = false, flying = false, riding = false;
	bool on_land = false;       // the player stands on their own land, so there are buttons for building and sowing
	bool asked = false;         // the player sees a question that waits for their yes or no
	bool notes = false;         // something lies over the game without stopping it, and Escape closes it
	bool shield = false;        // a shield is in the hand: holding the guard button raises it. Without one the button only rolls

	bool can_sink() const { return swimming || flying; }
	void turn(const Vec2& by) { look += by; }
};
