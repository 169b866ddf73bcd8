#include "actors/player/player_attacks.h"

#include "actors/effects/comet.h"
#include "actors/people/remote_player.h"
#include "actors/player/player_body.h"
#include "actors/sight.h"
#include "rules/combat/aim.h"
#include "rules/combat/plunge.h"
#include "rules/feel/juice.h"
#include "rules/gear/weapons.h"
#include "rules/monsters/mob_ai.h"
#include "rules/movement/anim_pose.h"

namespace {

constexpr Vec3   CHEST      = {0, 0.9, 0};  // of a target, where shots go
constexpr double TALK_AHEAD = 0.3;          // cosine of 73°: people at a smaller angle to the direction of view count as ahead

}  // namespace

std::vector<Node*> PlayerAttacks::seen(std::string_view group) const {
	auto members = _body.scene() ? _body.scene()->group(group) : std::vector<Node*>{};
	std::erase_if(members, [](Node* node) { return !node->shown(); });
	return members;
}

// No blow, no shot and no word goes through a wall.
bool PlayerAttacks::open_to(const Node& target) const {
	return sees(*_body.scene(), _body.world_at() + CHEST * 0.5, target.world_at() + CHEST);
}

Node* PlayerAttacks::nearest_ahead(std::string_view group, double range) const {
	const Vec3 from = _body.world_at(), forward = _body.camera.heading();
	Node*      best = nullptr;
	for (Node* node : seen(group)) {
		const Vec3   to  = node->world_at();
		const double far = flat_distance(from, to);
		if (far >= range || !Aim::can_hit(from, to, forward, range) || !open_to(*node)) continue;
		range = far;
		best  = node;
	}
	return best;
}

Node* PlayerAttacks::aimed_monster(double range) const { return nearest_ahead("monster", range); }
Node* PlayerAttacks::nearest_monster() const { return aimed_monster(weapon(_body.facts.weapon).reach); }
Node* PlayerAttacks::nearest_remote() const { return nearest_ahead(RemotePlayer::GROUP, RANGE); }

Node* PlayerAttacks::nearest_npc() const {
	Vec3   from = _body.world_at(), forward = _body.camera.heading();
	double near = PlayerBody::TALK_RANGE, near_ahead = near;
	Node  *best = nullptr, *ahead = nullptr;
	for (Node* npc : _body.scene() ? _body.scene()->group("npc") : std::vector<Node*>{}) {
		Vec3   way = npc->world_at() - from;
		double far = glm::length(way), flat = std::hypot(way.x, way.z);
		if (far >= PlayerBody::TALK_RANGE || !open_to(*npc)) continue;
		if (far < near) near = far, best = npc;
		bool in_front = flat > 0.001 && (way.x * forward.x + way.z * forward.z) / flat > TALK_AHEAD;
		if (in_front && far < near_ahead) near_ahead = far, ahead = npc;
	}
	return ahead ? ahead : best;
}

// Chooses the monsters that have been in the scene for longest, not the nearest ones.
std::vector<Handle<Node>> PlayerAttacks::cleave_targets(const Node& primary) const {
	std::vector<Handle<Node>> out;
	const Weapon&             held = weapon(_body.facts.weapon);
	if (held.cleave.count == 1) return out;
	for (Node* monster : seen("monster")) {
		if (int(out.size()) + 1 == held.cleave.count) break;
		if (monster != &primary && Aim::can_hit(_body.world_at(), monster->world_at(), _body.camera.heading(), held.reach, held.cleave.arc) && open_to(*monster))
			out.emplace_back(monster);
	}
	return out;
}

PlayerAttacks::Aimed PlayerAttacks::aim_ray(double length) const {
	Vec3 from = _body.camera.at(), to = from + _body.camera.forward() * length;
	auto hit  = _body.scene() ? _body.scene()->ray(from, to, {&_body}) : std::nullopt;
	if (!hit) return {.at = to};
	return {true, hit->node, hit->at, hit->normal};
}

void PlayerAttacks::swing(bool flip) {
	_profile = Combat::swing_profile(_body.facts.weapon, _body.facts.attack_interval);
	_swing = _length = _profile.time;
	_share = 0;
	_kind  = Act::Swing;
	if (flip) _side = -_side;
	_body.sound(_profile.sfx);
}

// Turns the player to where the camera looks: else, after running or rolling away, they would strike in the wrong
// direction.
void PlayerAttacks::face_ahead() {
	if (!_body.first_person) _body.face_point(_body.world_at() + _body.camera.heading(), _length);
}

void PlayerAttacks::attack() {
	_timer = _body.facts.attack_interval;
	swing();
	face_ahead();
	trail_color = PLAIN;
	_pending    = weapon(_body.facts.weapon).shoots() ? aim_shot() : aim_blow();
	_body.attack_swung(_pending && (_pending->kind == Pending::Monster || _pending->kind == Pending::Shot));
}

std::optional<PlayerAttacks::Pending> PlayerAttacks::aim_shot() const {
	const double range = weapon(_body.facts.weapon).range();
	if (Node* target = aimed_monster(range)) return Pending{Pending::Shot, *target, range};
	if (Node* other = nearest_remote()) return Pending{Pending::Remote, *other, RANGE};  // friends are always struck by hand, even by a player who holds a bow
	return {};
}

std::optional<PlayerAttacks::Pending> PlayerAttacks::aim_blow() {
	const double reach = weapon(_body.facts.weapon).reach;
	const Vec3   here  = _body.world_at();
	if (Node* target = nearest_monster()) return Pending{Pending::Monster, *target, reach, cleave_targets(*target)};
	// Nobody stands ahead, but the camera may look straight at a monster that is above or beside the way.
	if (Aimed eye = aim_ray(2 * RANGE); eye.hit && eye.node->in_group("monster") && open_to(*eye.node))
		return Pending{Pending::Monster, *eye.node, std::max(reach, flat_distance(here, eye.node->world_at()))};
	// Still nobody: then the player turns to a monster that attacks from beside or behind.
	Node*  beside = nullptr;
	double near   = reach;
	for (Node* monster : seen("monster"))
		if (const Vec3 to = monster->world_at(); Aim::can_hit(here, to, to - here, near) && open_to(*monster)) near = flat_distance(here, to), beside = monster;
	if (beside) {
		if (!_body.first_person) _body.face_point(beside->world_at(), _length);
		return Pending{Pending::Monster, *beside, reach};
	}
	if (Node* other = nearest_remote()) return Pending{Pending::Remote, *other, reach};
	if (Node* npc = nearest_npc(); npc && glm::distance(here, npc->world_at()) <= reach) return Pending{Pending::Npc, *npc, reach};
	return {};
}

void PlayerAttacks::skill() {
	const double usual = _body.facts.attack_interval;
	_timer = usual > Combat::OWNER_ATTACK_INTERVAL ? usual : Juice::FLASH_GAP;  // other players' skills must rest, so they don't flash so often
	swing();
	face_ahead();
	_kind = Act::Skill;
	_body.used_skill();
}

void PlayerAttacks::ultimate() {
	swing();
	_kind = Act::Ultimate;
	_body.used_ultimate();
}

bool PlayerAttacks::can_plunge() const {
	return !_body.plunging && !_body.flying && !_body.swimming && !_body.riding && !_body.build_mode && !_body.on_floor()
	    && _body.air_time() >= Plunge::DIVE_MIN_AIR && _body.velocity.y < 1;
}

void PlayerAttacks::plunge() {
	_body.plunging   = true;
	_body.velocity.y = Plunge::DIVE_SPEED;
	_timer = _body.facts.attack_interval;
	swing(false);
	face_ahead();
	_side = 1;
	_body.sound("jump", -10);
	_body.attack_swung(false);
}

void PlayerAttacks::land(double fall) {
	_body.plunging = false;
	_body.plunge_landed(Plunge::clamp_fall(std::max(0.0, fall)));
}

void PlayerAttacks::drop() {
	_swing = 0;
	_pending.reset();
}

Act PlayerAttacks::act() const {
	return swinging() ? _kind : _body.riding ? Act::Ride : _body.guarding ? Act::Guard : _eat > 0 ? Act::Eat : Act::None;
}

double PlayerAttacks::act_share() const { return swinging() ? _share : _eat > 0 ? 1 - _eat / EAT_SEC : 0; }

void PlayerAttacks::strike() {
	if (!_pending) return;
	Pending hit    = std::move(*_pending);
	_pending.reset();
	Node* target = hit.target.get();
	if (!target || target->going() || !hit_still_valid(flat_distance(_body.world_at(), target->world_at()), hit.range)) return;
	switch (hit.kind) {
	case Pending::Shot:   return shoot(*target);
	case Pending::Remote: return _body.hit_remote(target);
	case Pending::Npc:    return _body.hit_npc(target);
	case Pending::Monster: break;
	}
	double ratio = weapon(_body.facts.weapon).cleave.ratio;
	if (target->in_group("monster")) _body.hit_monster(target);  // else it has died since
	for (auto& extra : hit.extras)
		if (extra && !extra->going() && extra->in_group("monster")) _body.hit_monster_extra(extra.get(), ratio);
}

MeshNode& PlayerAttacks::shot_of(Node& body, const Weapon::Shot& looks) {
	auto* shot = static_cast<MeshNode*>(body.child("Shot"));
	if (!shot) shot = &Comet::made(body, "Shot", 0.16);
	Comet::dye(*shot, looks.colour);
	shot->scale(looks.arrow ? Vec3{0.5, 2, 0.5} : Vec3{1});
	Comet::start(*shot, body.world_at() + Vec3{0, 1.2, 0});
	return *shot;
}

void PlayerAttacks::shoot(Node& target) {
	const Weapon::Shot& looks = weapon(_body.facts.weapon).shot;
	_shot      = &shot_of(_body, looks);
	_shot_at   = Handle<Node>(target);
	_shot_life = 0;
	// The shot is fast enough to hit before the next one starts, because there is only one ball for both: else a player
	// who holds the button down would never hit anything far away.
	const double far = glm::distance(_shot->at(), target.world_at() + CHEST);
	_shot_speed = std::max(looks.speed, far / (0.8 * std::max(_body.facts.attack_interval, 0.1)));
	_body.sound("swing", -8, 1.5);
	_body.shot(target.world_at() + CHEST);
}

void PlayerAttacks::hide_shot() {
	_shot->visible = false;
	_shot_at       = {};
}

void PlayerAttacks::fly(double step) {
	_timer = std::max(0.0, _timer - step);
	if (!_shot || !_shot->visible) return;
	Node* target = _shot_at.get();
	if (!target || target->going() || !target->shown() || !target->in_group("monster")) return hide_shot();
	_shot_life += step;
	Vec3 goal = target->world_at() + CHEST, next = MobAi::bolt_step(_shot->at(), goal, _shot_speed, step);
	if (!sees(*_body.scene(), _shot->at(), next)) return hide_shot();
	Comet::fly(*_shot, next);
	if (MobAi::bolt_hits(_shot->at(), goal)) {
		hide_shot();
		_body.hit_monster(target);
	} else if (MobAi::bolt_expired(_shot_life)) {
		hide_shot();
	}
}

void PlayerAttacks::swing_pose(double step) {
	HumanRig& rig = _body.limbs.rig;
	if (!swinging()) {
		return rig.lower_arm(step);
	}
	double before = _share;
	_swing        = std::max(0.0, _swing - step);
	_share        = 1 - _swing / std::max(_length, 0.001);
	rig.swing(_profile.style, _share, _side, _body.limbs.left_empty, step);
	if (AnimPose::contact_crossed(before, _share)) strike();
	if (_share >= AnimPose::ATTACK_CONTACT && rig.arm_r) push_trail();
}

void PlayerAttacks::push_trail() {
	const Mat4& arm = _body.limbs.rig.arm_r->world();
	_body.trail_pushed(Vec3{arm * Vec4{0, -_profile.trail_tip, 0, 1}}, Vec3{arm * Vec4{0, -_profile.trail_root, 0, 1}}, trail_color);
}

double PlayerAttacks::eat_arm_angle(double progress) {
	double k    = clamp(progress, 0, 1);
	double lift = std::sin(std::min({1.0, k / 0.25, (1 - k) / 0.25}) * PI / 2);
	double chew = 0.12 * std::sin(k * 3 * TAU);
	return -(1.75 + chew) * lift;
}

void PlayerAttacks::eat_pose(double step) {
	if (_eat <= 0) return;
	_eat = std::max(0.0, _eat - step);
	eat_pose(_body.limbs.rig, 1 - _eat / EAT_SEC);
}

void PlayerAttacks::eat_pose(HumanRig& rig, double progress) {
	ease_x(rig.arm_l, forward_arm(eat_arm_angle(progress)));
	ease_z(rig.arm_l, 0);
}
