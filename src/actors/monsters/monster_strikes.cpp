// What comes of a monster's wind-up: a strike, a bolt, a charge, a call for help.
#include "actors/effects/comet.h"
#include "actors/monsters/monster_body.h"
#include "actors/sight.h"
#include "models/beings/monster_tint.h"

#include <algorithm>

namespace {

constexpr Vec3   EYE = {0, 1.1, 0}, CHEST = {0, 0.9, 0};  // from the middle of the own body, of the target's
constexpr double LOOK_AGAIN = 0.22;                        // s
constexpr int    THROUGH = 4;                              // a shot flies past so many other monsters at most

}  // namespace

bool MonsterBody::shoots() const { return MobAi::min_range(data) > 0; }

// What one sees of a step: the warning, the shot, the lunge and the pose.
void MonsterBody::show(double step) {
	MonsterView::Motion motion;
	if (_tell > 0 || lunges_at()) announce(motion);
	if (_tell > 0 && _tell_kind == Tell::Shot && !_bolt_at) load_bolt(motion.winding);
	fly(step);
	if (_lunge > 0) lunge(step);
	if (_dead || going() || afar) return;
	motion.speed    = std::hypot(velocity.x, velocity.z);
	motion.tell     = _tell_kind;
	motion.warns    = threatens();
	motion.lunge    = _lunge > 0 ? 1 - _lunge / LUNGE : -1;
	motion.reeling  = reeling();
	motion.startled = _seen && _notice > 0;
	_view.move(motion, step, double(scene()->steps()) / 60, _links.light);
}

// How far, and over what slope, the strike will go: the sign on the ground shows it in advance.
void MonsterBody::announce(MonsterView::Motion& motion) const {
	const Vec3 here = soles();
	motion.soon     = strikes_soon;
	motion.winding  = clamp(1 - _tell / std::max(_tell_length, 0.001), 0, 1);
	motion.reach    = _tell_kind == Tell::Charge ? MobAi::CHARGE_DIST : _tell_kind == Tell::Shot && _swing_at ? flat_distance(here, _swing_at->world_at()) : STRIKE_REACH;
	if (!on_land) return;
	const Vec3 there = here + facing() * motion.reach;
	motion.rises     = (_links.ground(there.x, there.z) - here.y) / std::max(motion.reach, 1.0);
}

void MonsterBody::lunge(double step) {
	double before = 1 - _lunge / LUNGE;
	_lunge        = std::max(0.0, _lunge - step);
	if (!AnimPose::contact_crossed(before, 1 - _lunge / LUNGE)) return;
	Handle<Node> aimed = std::exchange(_swing_at, {});
	if (!aimed || aimed->going()) return;  // nothing was aimed at: it was a charge, a call for help, or a strike that was broken off
	if (shoots()) launch_bolt(*aimed);
	else land_strike(*aimed);
}

void MonsterBody::land_strike(Node& aimed) {
	if (!reaches(world_at(), aimed.world_at()) || !strikes_through(aimed)) return sound("swing", -9, 0.8);
	victim = aimed;
	hit_player(*this);
}

// ---- bolts

// The shot grows in front of the monster before it flies, as a warning.
void MonsterBody::load_bolt(double share) {
	if (!_bolt) {
		_bolt = &Comet::made(*this, "Bolt", 0.22);
		const Hsv own = to_hsv(monster_tint(data.id, data.difficulty));  // in the monster's own colour, so that the player sees who shoots
		Comet::dye(*_bolt, from_hsv({own.h, std::max(own.s, 0.6), 1}));
	}
	_bolt->scale(0.2 + 0.8 * share);
	Comet::start(*_bolt, world_at() + Vec3{0, std::min(EYE.y, height / 2 + 0.25), 0} + facing() * (radius + 0.2));
}

void MonsterBody::launch_bolt(Node& aimed) {
	if (!sees_target(&aimed)) return hide_bolt();
	load_bolt(1);
	_bolt_at   = aimed;
	_bolt_life = 0;
	Comet::start(*_bolt, world_at() + EYE);
	sound("swing", -6, 1.35);
}

void MonsterBody::hide_bolt() {
	if (_bolt) _bolt->visible = false;
	_bolt_at = {};
}

void MonsterBody::fly(double step) {
	if (!_bolt || !_bolt->visible) return;
	if (!_bolt_at || _bolt_at->going()) {
		if (!_swing_at) hide_bolt();  // otherwise the shot is still growing before it flies
		return;
	}
	_bolt_life += step;
	Node& target = *_bolt_at;
	Vec3  goal   = target.world_at() + CHEST;
	Vec3  next   = MobAi::bolt_step(_bolt->at(), goal, MobAi::bolt_speed(data), step);
	if (!clear_path(_bolt->at(), next, target)) {
		hide_bolt();
		return sound("step", -18, 0.7);
	}
	Comet::fly(*_bolt, next);
	if (MobAi::bolt_hits(next, goal)) {
		hide_bolt();
		if (_remote) return;
		victim = target;
		hit_player(*this);
	} else if (MobAi::bolt_expired(_bolt_life)) {
		hide_bolt();
	}
}

// Would a blow or a shot arrive? Looking takes time, so the answer is kept for a moment.
bool MonsterBody::free_line() {
	if (_sight_wait > 0) return _sight;
	_sight_wait = LOOK_AGAIN;
	_sight      = shoots() ? sees_target(_target.get()) : _target && strikes_through(*_target);
	return _sight;
}

// Monsters strike along the same line as the player: so whoever is struck can strike back.
bool MonsterBody::strikes_through(const Node& target) const { return sees(*scene(), world_at() + CHEST, target.world_at() + CHEST * 0.5); }

bool MonsterBody::sees_target(const Node* target) const { return target && clear_path(world_at() + EYE, target->world_at() + CHEST, *target); }

bool MonsterBody::clear_path(const Vec3& from, const Vec3& to, const Node& target) const {
	std::vector<const Node*> passed{this};
	Vec3                     start = from;
	for (int i = 0; i <= THROUGH; i++) {
		auto hit = scene()->ray(start, to, passed);
		if (!hit || hit->node == &target) return true;
		if (!hit->node->in_group("monster")) return false;
		passed.push_back(hit->node);
		start = hit->at;
	}
	return false;
}

// ---- charges and calls

void MonsterBody::charge(double step) {
	double pace = MobAi::charge_speed(data);
	velocity    = Vec3{0, velocity.y, 0} + _charge_dir * pace;
	_charge_run += pace * step;
	Vec3 ahead = world_at() + _charge_dir * 1.2;
	if (_target && MobAi::charge_hits(world_at(), _target->world_at()) && sees(*scene(), world_at(), _target->world_at())) {
		victim = _target;
		hit_player(*this);  // sent while charging() is still true
	} else if (!MobAi::charge_spent(_charge_run) && leash.beyond(ahead) <= 0 && !_links.water(ahead.x, ahead.z)) {
		return;
	}
	_charging = false;
	_rest     = MobAi::CHARGE_REST;
	stand();
}

void MonsterBody::call_for_help() {
	std::string whom = MobAi::summon_id(data);
	if (whom.empty()) return;
	sound("levelup", -10, 0.7);
	const Vec3 beside = leash.clamped(MobAi::summon_spot(soles(), live_minions(), MobAi::summon_max(data)));
	const Vec3 up{0, 1, 0};
	summon_requested(*this, whom, sees(*scene(), soles() + up, beside + up) ? beside : soles());  // not behind a wall
}
