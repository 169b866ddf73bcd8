// Puts the player's body together and into the world, and keeps it dressed.
#pragma once
#include "actors/player/player_body.h"
#include "world/land/terrain_stream.h"

class Avatar {
public:
	Avatar(Stage& stage, const TerrainStream& ground) : _stage(stage), _ground(ground) {}

	PlayerBody& enter();  // once, at boot
	void        tick();   // every frame, before its steps: what the body goes by
	void        dress();  // whenever the equipment changes

	std::string in_hand;  // a key ("rod") that takes the weapon's place, "" to give it back; then dress()

	PlayerBody* body() const { return _body.get(); }

private:
	Stage&               _stage;
	const TerrainStream& _ground;
	Handle<PlayerBody>   _body;
};
