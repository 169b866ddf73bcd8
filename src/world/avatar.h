// The player's body in the world. It is made first of all, enters the scene when the village stands, and this class keeps
// it dressed.
#pragma once
#include "actors/player/player_body.h"
#include "core/handle.h"

#include <memory>

class World;
struct Machine;
struct Stage;

class Avatar : public Tracked {
public:
	static std::unique_ptr<PlayerBody> make(const Machine& machine, World& world);

	Avatar(Stage& stage, std::unique_ptr<PlayerBody> newcomer);

	void enter();  // once, at boot
	void tick();   // call it every frame, before the body's steps: tells the body the facts that it needs
	void dress();  // call it whenever the equipment has changed

	std::string in_hand;  // a key ("rod") that the hand shows instead of the weapon; "" for the weapon again. Call dress() afterwards

private:
	Stage&                      _stage;
	std::unique_ptr<PlayerBody> _outside;  // the body, until it enters the scene

	void listen();
};

void add_flat_shadow(const Stage& stage, Node& player);  // for the player's own body and for those of friends; does nothing when the graphics cast real shadows
