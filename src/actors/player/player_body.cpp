#include "actors/player/player_body.h"

#include "rules/movement/dodge.h"
#include "rules/movement/mount.h"

PlayerBody::PlayerBody(PlayerLinks links, std::unique_ptr<Node> avatar, const Vec3& at)
	: CharacterBody("Player", HEIGHT, RADIUS, at), limbs(*this, std::move(avatar)), _links(std::move(links)), _last_at(at) {
	join("player");
	wants(EachFrame | EachStep);
}

void PlayerBody::enter() {
	CharacterBody::enter();
	_last_at = world_at();
	_links.input.listen(*this, [this](const Event& event) { return hear(event); });
}

void PlayerBody::show_avatar(bool on) {
	if (limbs.rig.body) limbs.rig.body->visible = on && !first_person;
	if (Node* shadow = child("ContactShadow")) shadow->visible = !first_person;
}

void PlayerBody::warp_to(const Vec3& to, std::optional<double> facing) {
	velocity = Vec3{0};
	world_at(to);
	_last_at      = to;
	_ground_guard = true;
	_guard_sec    = 0;
	_air_peak     = to.y;  // forgets how far the body has fallen so far
	_fall_speed   = 0;
	promised.reset();
	if (!facing) return;
	_body_yaw = *facing;
	camera.yaw(*facing);
	if (limbs.rig.body) limbs.rig.body->turn_y(*facing);
}

void PlayerBody::set_first_person(bool on) {
	if (on == first_person) return;
	first_person = on;
	show_avatar(!on);
	if (on) {
		_body_yaw  = cam_yaw();
		_face_lock = 0;
	}
	view_changed(on);
}

void PlayerBody::set_riding(bool on) {
	riding     = on;
	_attack_at = _skill_at = -1;
	limbs.ride(on);
	if (!on) return;
	guard(false);
	attacks.drop();
}

void PlayerBody::face_point(const Vec3& point, double seconds) {
	Vec3 way = point - world_at();
	if (std::hypot(way.x, way.z) < 0.01) return;
	_body_yaw  = std::atan2(-way.x, -way.z);
	_face_lock = seconds;
}

void PlayerBody::knockback(const Vec3& from, double power) {
	Vec3   way  = world_at() - from;
	double flat = std::hypot(way.x, way.z);
	way         = flat < 0.01 ? Vec3{0, 0, 1} : Vec3{way.x / flat, 0, way.z / flat};
	velocity    = {way.x * power, on_floor() ? 2.2 : velocity.y, way.z * power};
	_flinch     = 0.25;
	camera.shake(0.3);
}

Node* PlayerBody::listener() const {
	if (line_out) return nullptr;
	auto eye  = attacks.aim_ray(2 * PlayerAttacks::RANGE);
	bool seen = eye.hit && eye.node->in_group("npc") && glm::distance(eye.node->world_at(), world_at()) <= TALK_RANGE && attacks.open_to(*eye.node);
	return seen ? eye.node : attacks.nearest_npc();
}

void PlayerBody::interact() {
	Node* npc = promised ? promised->get() : listener();
	if (!npc) return interact_empty();
	face_point(npc->world_at(), 2.5);
	camera.attend(npc->world_at(), 6);
	interacted(npc);
}

bool PlayerBody::is_rolling() const { return Dodge::is_rolling(now(), _dodge_at); }
bool PlayerBody::is_invincible() const { return Dodge::is_invincible(now(), _dodge_at); }

bool PlayerBody::perfect_guard() const {
	return guarding && _guard_time <= Combat::GUARD_PERFECT_TIME && _guard_recharge <= 0;
}

bool PlayerBody::guards_against(const Vec3& attacker) const {
	return guarding && Combat::in_guard_arc(facing_dir(), attacker - world_at());
}

void PlayerBody::guard_impact(bool perfect) {
	_guard_hit = GUARD_HIT;
	camera.shake(perfect ? 0.34 : 0.18);
	if (perfect) _guard_recharge = 0.9;
}

void PlayerBody::guard(bool on) {
	if (on == guarding) return;
	guarding    = on;
	_guard_time = 0;
	guard_changed(on);
}
