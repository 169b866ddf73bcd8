// The parts of a human model that poses turn, and the poses that all players have, here and on other players' screens.
#pragma once
#include "engine/scene/node.h"

#include <string_view>

struct HumanRig {
	Node *body = nullptr, *spine = nullptr, *arm_r = nullptr, *arm_l = nullptr, *leg_r = nullptr, *leg_l = nullptr;
	Node* hand_r = nullptr;     // holds the weapon
	Vec3 home_r{0}, home_l{0};  // of the arms

	HumanRig() = default;
	explicit HumanRig(Node* human);  // parts that the model lacks are null; turning them does nothing

	void emote(int number, double progress);
	void end_emote(double height = 0);  // upright again, that high
	// `side`: 1 or -1, changes with each blow. With `left_may_punch`, every second punch is done with the left hand.
	void swing(std::string_view style, double progress, int side, bool left_may_punch, double step);
	void rest_arms();                   // back on the shoulders after a thrust, the wrist straight
	void lower_arm(double step);        // after a swing

	void lie(double step);              // on the back, for whoever has fallen
	void height(double y);
};

// Limbs ease toward their pose by a share of the way. Parts may be null: then nothing happens.
inline double eased(double rate, double step) { return clamp(rate * step, 0, 1); }
void ease_x(Node* part, double to, double share = 1);
void ease_z(Node* part, double to, double share = 1);
// Positive angles swing an arm forward. Some tables of poses have negative ones, which mean the same.
inline double forward_arm(double angle) { return std::abs(angle); }
