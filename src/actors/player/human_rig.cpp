#include "actors/player/human_rig.h"

#include "rules/movement/anim_pose.h"

#include <algorithm>

static constexpr double GRIP  = radians(38);  // while the arm hangs down, a weapon points this far forward from upright
static constexpr double AHEAD = radians(95);  // from upright; for a stab, the weapon points a little below level

void ease_x(Node* part, double to, double share) {
	if (part) part->turn_x(blend(part->turn().x, to, share));
}
void ease_z(Node* part, double to, double share) {
	if (part) part->turn_z(blend(part->turn().z, to, share));
}

HumanRig::HumanRig(Node* human) : body(human) {
	if (!human) return;
	spine = human->find("Spine");
	arm_r = human->find("ArmR"), arm_l = human->find("ArmL");
	leg_r = human->find("LegR"), leg_l = human->find("LegL");
	if (arm_r) home_r = arm_r->at(), hand_r = arm_r->find("HandR");
	if (arm_l) home_l = arm_l->at();
}

void HumanRig::lie(double step) {
	constexpr double LOW = 0.7;  // m: so much lower is the middle of somebody who lies than of somebody who stands
	if (!body) return;
	const double k = eased(9, step);
	ease_x(body, PI / 2, k);
	height(blend(body->at().y, -LOW, k));
}

void HumanRig::height(double y) {
	if (body) body->at({body->at().x, y, body->at().z});
}

void HumanRig::rest_arms() {
	if (arm_r) arm_r->at(home_r);
	if (arm_l) arm_l->at(home_l);
	ease_x(hand_r, 0);
}

void HumanRig::lower_arm(double step) {
	rest_arms();
	ease_z(arm_r, 0, eased(12, step));
	if (spine) spine->turn_y(blend(spine->turn().y, 0, eased(12, step)));
}

void HumanRig::emote(int number, double progress) {
	auto pose = AnimPose::emote_pose(number, progress);
	rest_arms();
	ease_x(arm_r, forward_arm(pose.arm_r));
	ease_z(arm_r, 0);
	ease_x(arm_l, forward_arm(pose.arm_l));
	ease_x(leg_r, pose.leg_r);
	ease_x(leg_l, pose.leg_l);
	height(pose.bob);
	if (spine) spine->turn({-pose.lean, pose.body_y, spine->turn().z});  // what leans forward turns against the legs
}

void HumanRig::end_emote(double y) {
	height(y);
	if (spine) spine->turn({0, 0, spine->turn().z});
}

void HumanRig::swing(std::string_view style, double progress, int side, bool left_may_punch, double step) {
	if (!arm_r) return;
	double s = AnimPose::swing_curve(progress, style), arc = std::sin(PI * progress) * side;
	// A thrust lifts the arm. The shoulder moves forward with it, but only as far as it stays connected to the body.
	Vec3   shoulder{0, 0, -0.12 * std::max(s, 0.0)};
	double bent = std::min({1.0, progress * 4, (1 - progress) * 4});  // how far the wrist bends, so that blades and points lead
	if (style == "punch") {
		bool  left = side < 0 && left_may_punch && arm_l;
		Node* fist = left ? arm_l : arm_r;
		fist->turn({-0.15 + (s < 0 ? 0.38 : 1.55) * s, fist->turn().y, 0.05 * side});
		fist->at((left ? home_l : home_r) + shoulder);
		ease_x(left ? arm_r : arm_l, -0.28, eased(10, step));
		if (spine) spine->turn_y(0.12 * arc);
	} else if (style == "stab") {
		arm_r->turn({-0.25 + (s < 0 ? 0.45 : 1.5) * s, arm_r->turn().y, 0.06 * side});
		arm_r->at(home_r + shoulder);
		ease_x(hand_r, bent * (GRIP - AHEAD - arm_r->turn().x));
	} else {
		arm_r->turn({1.25 * s, arm_r->turn().y, (style == "heavy" ? 0.3 : 0.2) * arc});
		arm_r->at(home_r);
		ease_x(hand_r, bent * (GRIP - PI) * 0.85);  // the blade goes on nearly where the arm ends, as its trail does
	}
}
