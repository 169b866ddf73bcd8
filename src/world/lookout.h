// Notes who is near the player, for the small map.
#pragma once

struct Stage;

class Lookout {
public:
	explicit Lookout(Stage& stage) : _stage(stage) {}

	void tick(double dt);

private:
	Stage& _stage;
	double _wait = 0;  // s
};
