#include "actors/player/player_limbs.h"

#include "rules/gear/held_items.h"
#include "rules/movement/mount.h"
#include "rules/movement/swim.h"

static constexpr double SEATED = 1.15;  // rad, of both legs

PlayerLimbs::PlayerLimbs(Node& body, std::unique_ptr<Node> avatar) {
	if (!avatar) return;
	avatar->name = "Avatar";
	rig          = HumanRig(&body.add(std::move(avatar)));
}

void PlayerLimbs::hold(std::string_view right, std::string_view left) {
	std::string other = HeldItems::split_key(left).shape;
	if (!HeldItems::can_offhand(other)) other = "none";
	two_handed = HeldItems::is_two_handed(HeldItems::split_key(right).shape) && other == "none";
	shield     = other == "shield";
	left_empty = other == "none";
}

void PlayerLimbs::set_emote(int number, double progress) {
	if (emoting() && number < 0) rig.end_emote(bearing.riding ? Mount::SEAT_Y : 0);
	_emote       = number;
	_emote_share = clamp(progress, 0, 1);
}

void PlayerLimbs::ride(bool on) {
	bearing.riding = on;
	rig.height(on ? Mount::SEAT_Y : 0);
	if (!on) return;
	ease_x(rig.leg_l, SEATED);
	ease_x(rig.leg_r, SEATED);
}

void PlayerLimbs::emote_pose() { rig.emote(_emote, _emote_share); }

void PlayerLimbs::walk_cycle(double step) {
	if (bearing.riding) {
		ease_x(rig.leg_l, SEATED, eased(10, step));
		ease_x(rig.leg_r, SEATED, eased(10, step));
		if (!two_handed) ease_x(rig.arm_l, 0, eased(10, step));
		return;
	}
	double s = bearing.speed > 0.5 ? std::sin(walk) * 0.55 : 0, k = eased(14, step);
	ease_x(rig.leg_r, s, k);
	ease_x(rig.leg_l, -s, k);
	if (!bearing.swinging) ease_x(rig.arm_r, -0.22 * s, k);
	if (two_handed && rig.arm_r) {  // the left hand stays on the grip
		ease_x(rig.arm_l, rig.arm_r->turn().x - 0.14, eased(16, step));
		ease_z(rig.arm_l, 0.42, eased(16, step));
	} else {
		ease_x(rig.arm_l, 0.5 * s, k);
		ease_z(rig.arm_l, 0, eased(10, step));
	}
}

void PlayerLimbs::guard_pose(double step) {
	if (!rig.arm_l) return;
	Node* held = rig.arm_l->find("Held");
	if (held && held->text("shape") == "shield") {  // a raised shield stays upright; a lowered one hangs beside the arm, where the player sees it
		ease_x(held, bearing.guarding ? -rig.arm_l->turn().x : 0, eased(14, step));
		held->turn_y(blend(held->turn().y, bearing.guarding ? 0 : radians(125), eased(14, step)));
	}
	if (!bearing.guarding) return;
	ease_x(rig.arm_l, 1.3 - 0.55 * bearing.recoil, eased(18, step));
	ease_z(rig.arm_l, -0.55, eased(18, step));
	if (!bearing.swinging) ease_x(rig.arm_r, -0.3, eased(18, step));
}

void PlayerLimbs::roll_pose(double share) {
	double tuck = std::sin(PI * share);
	ease_x(rig.body, -TAU * share);
	rig.height(-0.35 * tuck);
	for (Node* leg : {rig.leg_l, rig.leg_r}) ease_x(leg, 1.5 * tuck);
	for (Node* arm : {rig.arm_l, rig.arm_r}) ease_x(arm, 1.1 * tuck);
}

void PlayerLimbs::swim_pose(double step) {
	if (!rig.body) return;
	if (rig.body->turn().x < -PI) ease_x(rig.body, rig.body->turn().x + TAU);  // a roll ends upright, not by rolling back
	bool   attacking = bearing.swinging;
	double k = eased(8, step), high = rig.body->at().y;
	ease_x(rig.body, Swim::prone_angle(bearing.swimming, stroke, attacking), k);
	if (!bearing.swimming) {
		if (!bearing.riding && !emoting() && high != 0) rig.height(std::abs(high) > 0.001 ? blend(high, 0, k) : 0);
		return;
	}
	// The body floats upright with its feet just under the surface; the avatar lies in the water, not on the air above.
	rig.height(blend(high, attacking ? -0.9 : stroke < -0.3 ? -0.3 : -0.62, k));
	auto reach = [&](Node* arm, bool right) {
		ease_x(arm, forward_arm(Swim::stroke_angle(swim, right)));
		ease_z(arm, Swim::sweep_angle(swim, right));
	};
	if (!attacking) {
		rig.rest_arms();
		reach(rig.arm_r, true);
	}
	if (!bearing.guarding) reach(rig.arm_l, false);
	ease_x(rig.leg_r, Swim::kick_angle(swim, true));
	ease_x(rig.leg_l, Swim::kick_angle(swim, false));
}
