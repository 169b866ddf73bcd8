// The parts of a human model that poses turn, and the poses that all players share, here and at the others' machines.
#pragma once
#include "engine/scene/node.h"

#include <string_view>

struct HumanRig {
	Node *body = nullptr, *spine = nullptr, *arm_r = nullptr, *arm_l = nullptr, *leg_r = nullptr, *leg_l = nullptr;
	Node* hand_r = nullptr;     // holds the weapon
	Vec3 home_r{0}, home_l{0};  // of the arms

	HumanRig() = default;
	explicit HumanRig(Node* human);  // parts that the model lacks stay null, and nothing happens to them

	void emote(int number, double progress);
	void end_emote(double height = 0);  // upright again, that high
	// `side`: 1 or -1, successive swings change it. Of punches, every other one may be the left hand's.
	void swing(std::string_view style, double progress, int side, bool left_may_punch, double step);
	void rest_arms();                   // back on the shoulders after a thrust, the wrist straight
	void lower_arm(double step);        // after a swing

	void lie(double step);              // on the back, for whoever has fallen
	void height(double y);
};

// Limbs ease toward their pose by a share of the way. None of this minds a null part.
inline double eased(double rate, double step) { return clamp(rate * step, 0, 1); }
void ease_x(Node* part, double to, double share = 1);
void ease_z(Node* part, double to, double share = 1);
// An arm swings forward with positive angles; pose tables that write them negative mean the same size.
inline double forward_arm(double angle) { return std::abs(angle); }
