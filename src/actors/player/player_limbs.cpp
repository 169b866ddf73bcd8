#include "actors/player/player_limbs.h"

#include "actors/player/player_body.h"
#include "rules/movement/anim_pose.h"
#include "rules/movement/mount.h"
#include "rules/movement/swim.h"

static constexpr double SEATED = 1.15;  // rad, of both legs

void ease_x(Node* part, double to, double share) {
	if (part) part->turn_x(blend(part->turn().x, to, share));
}
void ease_z(Node* part, double to, double share) {
	if (part) part->turn_z(blend(part->turn().z, to, share));
}
static void set_x(Node* part, double to) { ease_x(part, to, 1); }
static void set_z(Node* part, double to) { ease_z(part, to, 1); }
static void lift(Node& avatar, double y) { avatar.at({avatar.at().x, y, avatar.at().z}); }

PlayerLimbs::PlayerLimbs(PlayerBody& body, std::unique_ptr<Node> model) : _body(body) {
	if (!model) return;
	avatar       = &body.add(std::move(model));
	avatar->name = "Avatar";
	arm_r = avatar->find("ArmR"), arm_l = avatar->find("ArmL");
	leg_r = avatar->find("LegR"), leg_l = avatar->find("LegL");
	torso = avatar->find("Torso");
	if (arm_r) arm_home = arm_r->at();
	if (arm_l) arm_l_home = arm_l->at();
}

void PlayerLimbs::rest_arms() {
	if (arm_r) arm_r->at(arm_home);
	if (arm_l) arm_l->at(arm_l_home);
}

void PlayerLimbs::set_emote(int number, double progress) {
	bool ends    = emoting() && number < 0;
	_emote       = number;
	_emote_share = clamp(progress, 0, 1);
	if (!ends || !avatar) return;
	lift(*avatar, _body.riding ? Mount::SEAT_Y : 0);
	if (torso) torso->turn({0, 0, torso->turn().z});
}

void PlayerLimbs::sit() {
	set_x(leg_l, SEATED);
	set_x(leg_r, SEATED);
}

void PlayerLimbs::emote_pose() {
	if (!avatar) return;
	auto pose = AnimPose::emote_pose(_emote, _emote_share);
	set_x(arm_r, forward_arm(pose.arm_r));
	set_z(arm_r, 0);
	if (arm_r) arm_r->at(arm_home);
	set_x(arm_l, forward_arm(pose.arm_l));
	set_x(leg_r, pose.leg_r);
	set_x(leg_l, pose.leg_l);
	lift(*avatar, pose.bob);
	if (torso) torso->turn({pose.lean, pose.body_y, torso->turn().z});
}

void PlayerLimbs::walk_cycle(double step) {
	if (_body.riding) {
		ease_x(leg_l, SEATED, eased(10, step));
		ease_x(leg_r, SEATED, eased(10, step));
		if (!two_handed) ease_x(arm_l, 0, eased(10, step));
		return;
	}
	double s = _body.ground_speed() > 0.5 ? std::sin(walk) * 0.55 : 0, k = eased(14, step);
	ease_x(leg_r, s, k);
	ease_x(leg_l, -s, k);
	if (!_body.attacks.swinging()) ease_x(arm_r, -0.22 * s, k);
	if (two_handed && arm_r) {  // the left hand stays on the grip
		ease_x(arm_l, arm_r->turn().x - 0.14, eased(16, step));
		ease_z(arm_l, 0.42, eased(16, step));
	} else {
		ease_x(arm_l, 0.5 * s, k);
		ease_z(arm_l, 0, eased(10, step));
	}
}

void PlayerLimbs::guard_pose(double step) {
	if (!arm_l) return;
	Node* hand = arm_l->find("Held");
	if (hand && hand->text("shape") == "shield")  // the wrist keeps its face upright
		ease_x(hand, _body.guarding ? -arm_l->turn().x : 0, eased(14, step));
	if (!_body.guarding) return;
	ease_x(arm_l, 1.3 - 0.55 * _body.recoil(), eased(18, step));
	ease_z(arm_l, -0.55, eased(18, step));
	if (!_body.attacks.swinging()) ease_x(arm_r, -0.3, eased(18, step));
}

void PlayerLimbs::swim_pose(double step) {
	if (!avatar) return;
	bool   attacking = _body.attacks.swinging();
	double k         = eased(8, step);
	ease_x(avatar, Swim::prone_angle(_body.swimming, stroke, attacking), k);
	if (!_body.swimming) {
		if (!_body.riding && !emoting()) lift(*avatar, std::abs(avatar->at().y) > 0.001 ? blend(avatar->at().y, 0, k) : 0);
		return;
	}
	lift(*avatar, blend(avatar->at().y, attacking ? 0.3 : stroke < -0.3 ? 0.12 : 0.45, k));
	if (!attacking && arm_r) {
		set_x(arm_r, forward_arm(Swim::stroke_angle(swim, true)));
		set_z(arm_r, Swim::sweep_angle(swim, true));
		arm_r->at(arm_home);
	}
	if (!_body.guarding) {
		set_x(arm_l, forward_arm(Swim::stroke_angle(swim, false)));
		set_z(arm_l, Swim::sweep_angle(swim, false));
	}
	set_x(leg_r, Swim::kick_angle(swim, true));
	set_x(leg_l, Swim::kick_angle(swim, false));
}
