#include "actors/player/horse_body.h"

#include "rules/movement/mount.h"

static constexpr double BOUNCE = 0.055;  // m at full trot

HorseBody::HorseBody(const PlayerLimbs& rider, std::unique_ptr<Node> model)
	: Node("Horse", {0, Mount::HOOF_Y, 0}), _rider(rider), _model(add(std::move(model))) {
	for (const char* leg : {"LegFL", "LegFR", "LegBL", "LegBR"})
		if (Node* found = _model.child(leg)) _legs.push_back(found);
	wants(EachFrame);
}

void HorseBody::update(double seconds) {
	double speed = _rider.bearing.speed, amount = clamp(speed / 8, 0, 1);
	_phase += seconds * (4 + 0.9 * speed);
	for (size_t i = 0; i < _legs.size(); i++) _legs[i]->turn_x(Mount::leg_angle(_phase, int(i), amount));
	_model.at({0, std::abs(std::sin(_phase)) * BOUNCE * amount, 0});
	if (_rider.rig.body) turn_y(_rider.rig.body->turn().y);
}
