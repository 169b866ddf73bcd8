#include "actors/people/npc_body.h"

#include <algorithm>

#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "rules/people/name_bug.h"

namespace {

constexpr double WALK_SPEED   = 1.1;  // m/s
constexpr double SENT_FASTER  = 1.8;
constexpr double TURN_SPEED   = 6.0;  // share of the remaining turn a second
constexpr double NEAR_ENOUGH  = 0.12;
constexpr double PROBE_EVERY  = 0.15;  // s; between, the last answer counts
constexpr double PROBE_REACH  = 0.45;  // m beyond the step
constexpr double CLIMB_SPEED  = 1.5;  // m/s up steps and down
constexpr double STUCK_GIVEUP = 2.0;

Vec3 flat(const Vec3& v) { return {v.x, 0, v.z}; }

}  // namespace

NpcBody::NpcBody(std::string id, std::string display_name, std::string role, const Persona& persona, std::unique_ptr<Node> model, Posture posture)
	: StaticBody("Npc", {posture == Posture::Lying ? Collider::box({0.8, 0.5, HEIGHT}) : Collider::capsule(RADIUS, HEIGHT)}), npc_id(std::move(id)),
	  npc_name(std::move(display_name)), role(std::move(role)), persona(persona), label(npc_name), _random(StableHash::fnv31(npc_id + "wander")) {
	struct { const char* name; double swing; } const LIMBS[] = {{"LegR", 1}, {"LegL", -1}, {"ArmR", -0.6}, {"ArmL", 0.6}};
	for (auto& limb : LIMBS)
		if (Node* pivot = model->find(limb.name)) _limbs.push_back({pivot, limb.swing});
	const double lower = model->number("foot_offset", HEIGHT / 2) - HEIGHT / 2;
	if (posture == Posture::Lying) {
		model->turn_x(PI / 2);
		model->at({0, 0, lower});
	} else {
		model->at({0, lower, 0});
	}
	add(std::move(model));
	join("npc");
	join("immortal");
}

void NpcBody::live_at(const Vec3& place) {
	at(place);
	home = _target = place;
	_pause = _random.real(0.5, 3.0);
	face_toward({0, place.y, 0});
}

void NpcBody::enter() {
	StaticBody::enter();
	wants(EachStep);
}

void NpcBody::walk_to(const Vec3& point, bool new_home) {
	_target = {point.x, at().y, point.z};
	if (new_home) home = _target;
	_sent       = true;
	_stuck      = 0;
	_watch_left = 0;
}

void NpcBody::look_at(Node& somebody, double seconds) {
	_watched    = somebody;
	_watch_left = seconds;
}

void NpcBody::face_toward(const Vec3& point) {
	Vec3 way = flat(point - at());
	if (glm::length(way) > 0.01) turn_y(std::atan2(-way.x, -way.z));
}

void NpcBody::say(const std::string& text, double seconds) {
	if (!trim(text).empty()) _bubble.say(*this, text, seconds);
}

std::string NpcBody::greet(const std::string& player) {
	_episode++;
	if (npc_id == "village_chief") return NameBug::greet(player, npc_id, _episode);
	return persona.greet_line(NameBug::mispronounce(player, npc_id, _episode), player, size_t(_episode));
}

void NpcBody::step(double seconds) {
	_probe_wait = std::max(0.0, _probe_wait - seconds);
	_bubble.tick(seconds);
	swing_limbs(seconds);
	_moving = false;

	if (_watch_left > 0) {
		_watch_left -= seconds;
		if (_watched) turn_toward(_watched->world_at(), seconds);
		if (!_sent) return;
	}
	if (_sent || !busy) stroll(seconds);
}

void NpcBody::stroll(double seconds) {
	Vec3   way  = flat(_target - at());
	double left = glm::length(way);
	if (left > NEAR_ENOUGH) {
		Vec3 move = way / left * std::min(left, WALK_SPEED * (_sent ? SENT_FASTER : 1) * seconds);
		if (!blocked(move)) {
			_stuck = 0;
			Vec3 next = at() + move;
			if (_floor_y) next.y = move_toward(next.y, *_floor_y + HEIGHT / 2, CLIMB_SPEED * seconds);
			at(next);
			_moving = true;
			_phase += 7 * seconds;
			if (_watch_left <= 0) turn_toward(_target, seconds);
		} else if (!_sent) {
			_target = at();
			_pause  = _random.real(0.4, 1.2);
		} else if ((_stuck += seconds) >= STUCK_GIVEUP) {
			stop(1);
		}
		return;
	}
	if (_sent) return stop(1);

	_pause -= seconds;
	if (_pause > 0) return;
	double angle = _random.real() * TAU;
	double away  = wander_radius * std::sqrt(_random.real());
	_pause       = _random.real(1.5, 5.0);
	_target      = home + Vec3{std::cos(angle) * away, 0, std::sin(angle) * away};
}

void NpcBody::stop(double pause) {
	_sent  = false;
	_stuck = 0;
	_pause = pause;
	arrived();
}

// Villagers walk through each other, but walls and players stop them.
bool NpcBody::blocked(const Vec3& move) {
	if (glm::length(move) < 0.0001 || !scene()) return false;
	if (_probe_wait > 0) return _probe_hit;
	_probe_wait = PROBE_EVERY;

	Vec3 reach = move + glm::normalize(move) * (PROBE_REACH + RADIUS);
	auto hits  = [&](double y) {
        Vec3 from = world_at() + Vec3{0, y, 0};
        auto hit  = scene()->ray(from, from + reach, {this});
        return hit && !hit->node->in_group("npc");
	};
	_probe_hit = hits(-0.4) || hits(0.35);
	if (auto floor = scene()->ray(world_at(), world_at() - Vec3{0, HEIGHT, 0}, {this})) _floor_y = floor->at.y;
	return _probe_hit;
}

void NpcBody::turn_toward(const Vec3& point, double seconds) {
	Vec3 way = flat(point - at());
	if (glm::length(way) > 0.01) turn_y(blend_angle(turn().y, std::atan2(-way.x, -way.z), std::min(1.0, TURN_SPEED * seconds)));
}

void NpcBody::swing_limbs(double seconds) {
	double swing = _moving ? std::sin(_phase) * 0.4 : 0;
	for (auto& limb : _limbs) limb.pivot->turn_x(blend(limb.pivot->turn().x, swing * limb.swing, clamp(12 * seconds, 0, 1)));
}
