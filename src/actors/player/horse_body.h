// The horse under the rider: trots with the rider's speed, faces where the avatar faces.
#pragma once
#include "actors/player/player_limbs.h"

class HorseBody : public Node {
public:
	// `model`: with the legs LegFL, LegFR, LegBL and LegBR among its children. Add us to the rider's body.
	HorseBody(const PlayerLimbs& rider, std::unique_ptr<Node> model);

protected:
	void update(double seconds) override;

private:
	const PlayerLimbs& _rider;
	Node&              _model;
	std::vector<Node*> _legs;
	double             _phase = 0;
};
