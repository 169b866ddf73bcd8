// Puts the player's body together and into the world, and keeps it dressed.
#pragma once
#include "actors/player/player_body.h"
#include "world/stage.h"

class Avatar {
public:
	explicit Avatar(Stage& stage) : _stage(stage) {}

	PlayerBody& enter();  // once, at boot
	void        tick();   // every frame, before its steps: what the body goes by
	void        dress();  // whenever the equipment changes

	PlayerBody* body() const { return _body.get(); }

private:
	Stage&             _stage;
	Handle<PlayerBody> _body;
};
