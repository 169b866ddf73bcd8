// How the avatar holds itself: walking, riding, guarding, swimming, emotes. All by turning named pivots of the model.
#pragma once
#include "engine/scene/node.h"

class PlayerBody;

class PlayerLimbs {
public:
	PlayerLimbs(PlayerBody& body, std::unique_ptr<Node> avatar);  // hangs it under the body; null: nobody to be seen

	Node* avatar = nullptr;
	Node *arm_r = nullptr, *arm_l = nullptr, *leg_r = nullptr, *leg_l = nullptr, *torso = nullptr;
	Vec3 arm_home{0}, arm_l_home{0};
	void rest_arms();         // back on the shoulders after a thrust

	// What the hands hold decides how the arms swing. Whoever dresses the avatar keeps this true.
	bool two_handed = false;  // a greatsword with nothing in the other hand
	bool shield     = false;  // in the left hand: one may guard
	bool left_empty = true;

	void set_emote(int number, double progress);  // number -1 ends it
	bool emoting() const { return _emote >= 0; }
	void sit();               // on the horse, at once

	void emote_pose();
	void walk_cycle(double step);
	void guard_pose(double step);
	void swim_pose(double step);  // always last; outside water it straightens the body

	double walk = 0;          // phases, rad
	double swim = 0;
	double stroke = 0;        // -1 diving, 1 rising

private:
	PlayerBody& _body;
	int         _emote = -1;
	double      _emote_share = 0;
};

// The share of the way that a limb eases toward its pose in this step.
inline double eased(double rate, double step) { return clamp(rate * step, 0, 1); }
void ease_x(Node* part, double to, double share);
void ease_z(Node* part, double to, double share);
// An arm swings forward with positive angles; pose tables that write them negative mean the same size.
inline double forward_arm(double angle) { return std::abs(angle); }
