// The player's body in the world: it is made before all else, enters when the village stands, and is kept dressed.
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
	void tick();   // every frame, before its steps: what the body goes by
	void dress();  // whenever the equipment changes

	std::string in_hand;  // a key ("rod") that takes the weapon's place, "" to give it back; then dress()

private:
	Stage&                      _stage;
	std::unique_ptr<PlayerBody> _outside;  // until it enters

	void listen();
};

void add_flat_shadow(const Stage& stage, Node& player);  // one's own body or a friend's; nothing where they cast real ones
