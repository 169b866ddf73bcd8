// What a monster decides, step by step.
#include "actors/monsters/monster_body.h"
#include "rules/land/terrain.h"
#include "rules/monsters/mob_wander.h"

#include <algorithm>

namespace {

constexpr double STRIKE_AGAIN = 1.6, MELEE_TELL = 0.5;  // s
constexpr double FARTHEST_LUNGE = 5;             // m
constexpr double OUT = 0.1, IN_AGAIN = 2;        // m outside of its ground where it turns back; m inside where it may hunt again
constexpr double LOOK_AHEAD = 0.6;               // s: so far ahead on its way it looks for water
constexpr double CREEP = 0.4, PUSH = 1.6;        // × its speed: while it winds up, and while it strikes
constexpr double KNOCK_FADES = 26;               // m/s each second
constexpr int    THINKS_EVERY = 4;               // steps
constexpr int    AFAR_EVERY = 3;                 // steps
constexpr double LEAP = 12;                      // m: a copy that is farther away than this from its place is put there at once
constexpr double CATCHES_UP = 20;                // m/s at most, after rows were lost
constexpr int    PLACES = 12, RINGS = 2;         // so many places in each ring round a target
constexpr double KEPT_OFF = 4, REGAINS = 0.1;    // s without reaching its target until it begins to heal; share of its hit points each second
constexpr double TURN = 0.4;                     // s between the wind-ups of two monsters with the same target
// How many seconds it walks without getting nearer before it gives up; how many it pushes against an obstacle before it walks
// round it; and how many it then walks aside: after each vain try longer, at most WIDEST times as long.
constexpr double GIVES_UP = 2, BLOCKED = 0.35, GOES_ROUND = 0.9;
constexpr int    WIDEST = 3;

Vec3 flat(const Vec3& v) { return {v.x, 0, v.z}; }

// Is another monster just beginning to wind up against the same target? They take turns: nobody could dodge ten blows at
// once.
bool another_begins(const MonsterBody& me, const Node& at) {
	for (Node* node : me.scene()->group("monster")) {
		auto* other = node->as<MonsterBody>();
		if (!other || other == &me) continue;
		const auto intent = other->intent();
		if (intent.whom == &at && intent.left > MobAi::tell_time(other->data, MELEE_TELL) - TURN) return true;
	}
	return false;
}

}  // namespace

Node* MonsterBody::choose_target() const {
	Node* now = _target && !_target->going() ? _target.get() : nullptr;
	if (now && targets.size() <= 1) return now;
	Node*  best    = nullptr;
	double nearest = 1e300;
	for (auto& target : targets) {
		if (!target || target->going()) continue;
		double far = glm::distance(world_at(), target->world_at());
		if (far < nearest) nearest = far, best = target.get();
	}
	return best ? best : now;
}

void MonsterBody::step(double step) {
	if (_remote) return follow(step);
	if (afar) {
		if ((scene()->steps() + slot) % AFAR_EVERY) return;
		step *= AFAR_EVERY;
	}
	if (!_target || _target->going()) _target = choose_target();
	if (_dead || !_target) return;
	if (reeling()) {  // reeling, it stands still
		stand();
		_view.notice(0);
		_attack_wait = std::max(_attack_wait, 0.4);
		_tell        = 0;
		_swing_at    = {};
		return show(step);
	}
	think(step);
	if (_dead || going()) return;

	// A monster that winds up can't be pushed away: else nobody with a fast weapon would ever be struck.
	if (_tell > 0 || _swing_at) _knock = Vec3{0};
	if (glm::length(_knock) > 0.01) {
		velocity += _knock;
		_knock *= std::max(0.0, 1 - KNOCK_FADES * step / glm::length(_knock));
	}
	Vec3   from = world_at();
	double pace = std::hypot(velocity.x, velocity.z);
	if (afar && on_land) tread(step);
	else slide(step);
	_blocked = pace > 0.5 && flat_distance(from, world_at()) < 0.25 * pace * step ? _blocked + step : 0;
	if (leash.beyond(world_at()) > 0) {
		world_at(leash.clamped(world_at()));
		stand();
	}
	show(step);
}

// For the copy of a monster that another player's game runs: it only shows what that game tells, and its blows do nothing
// here.
void MonsterBody::follow(double step) {
	if (!_told) return;  // it is far away: its host sends no news of it, and nobody would see it
	_flinched = std::max(0.0, _flinched - step);
	const Vec3   from  = world_at();
	const double left  = glm::distance(from, _net_at);
	const bool   leaps = left > LEAP;
	world_at(leaps || left < 0.001 ? _net_at : blend(from, _net_at, std::min({1.0, 12 * step, CATCHES_UP * step / left})));
	turn_y(blend_angle(turn().y, _net_yaw, std::min(1.0, 10 * step)));
	velocity = leaps ? Vec3{0} : (world_at() - from) / step;  // its legs move as fast as it is moved
	if (_tell > 0 && (_tell = std::max(0.0, _tell - step)) == 0) _lunge = LUNGE;
	show(step);
}

// Moves a monster that is far away from this game's player. Rocks and trees stand there, but the ground isn't built: its height
// is asked for instead.
void MonsterBody::tread(double step) {
	velocity.y = 0;
	if (std::hypot(velocity.x, velocity.z) < 0.01) return;
	slide(step, 0);
	const Vec3 here = world_at();
	world_at({here.x, _links.ground(here.x, here.z) + height / 2, here.z});
}

void MonsterBody::think(double step) {
	Vec3 here = world_at();
	if (Footing::fell_out(here.y, _home.y)) {
		world_at(_home);
		velocity = _knock = Vec3{0};
	}
	if (on_land && (_ground_check -= step) <= 0) {
		_ground_check = 1;
		double ground = _links.ground(here.x, here.z);
		if (Footing::is_buried(here.y, ground)) {
			world_at({here.x, ground + 1, here.z});
			velocity.y = 0;
		}
	}
	if ((scene()->steps() + slot) % THINKS_EVERY == 0) _target = choose_target();

	for (double* wait : {&_attack_wait, &_sight_wait, &_charge_wait, &_summon_wait, &_rest, &_notice, &_aside}) *wait = std::max(0.0, *wait - step);
	if (_blocked > BLOCKED) {  // walks round the obstacle, the next time on its other side and in a wider bow
		_blocked = 0;
		_detours = std::min(_detours + 1, WIDEST);
		_aside   = GOES_ROUND * _detours;
		_side    = -_side;
	}
	if (_tell > 0 && (_tell = std::max(0.0, _tell - step)) == 0) {
		_lunge = LUNGE;
		if (_tell_kind == Tell::Charge) {
			_charging   = true;
			_charge_run = 0;
			sound("swing", -4, 0.7);
		} else if (_tell_kind == Tell::Call) {
			call_for_help();
		}
	}
	if (!on_floor()) velocity.y -= Physics::GRAVITY * step;

	Vec3   way      = flat(_target->world_at() - world_at());
	double distance = glm::length(way);
	notice(distance);
	act(way, distance, step);
}

void MonsterBody::notice(double distance) {
	if (!_seen && distance < CHASE_RANGE && !_returning) {
		_seen = _surprised = true;
		_notice      = MobWander::NOTICE;
		_attack_wait = std::max(_attack_wait, MobWander::NO_ATTACK);
		sound("swing_hv", -10, 0.45);
	} else if (_seen && MobWander::loses(distance, CHASE_RANGE)) {
		_seen = false;
	}
	_view.notice(_seen && _notice > 0 ? MobWander::notice_scale(MobWander::NOTICE - _notice) : 0);

	if (_returning) {
		_returning = leash.beyond(world_at()) > -IN_AGAIN;
	} else if (leash.beyond(world_at()) > OUT) {
		_returning = true;
		_nearest   = 1e9;
	}
}

// Does the first of these things that applies.
void MonsterBody::act(const Vec3& way, double distance, double step) {
	const double range = strikes_from(way);
	if (_charging) return charge(step);
	if (_rest > 0) return stand();
	if (_returning) return go_home(step);
	if (_tell > 0 || _lunge > 0) return strike_out(way, distance);
	if (_seen && _notice > 0) {
		stand();
		return face(way);
	}
	if (_seen && MobAi::charge_ready(data, distance, _charge_wait) && free_line()) {
		stand();
		face(way);
		_charge_dir  = MobAi::charge_dir(world_at(), _target->world_at());
		_charge_wait = MobAi::CHARGE_AGAIN;
		return wind_up(Tell::Charge, -10, 0.4);
	}
	if (_seen && distance > range && distance < CHASE_RANGE) return chase(way, distance, step);
	_kept_off = 0;
	if (_seen && distance <= range) return fight_here(way, distance);
	wander(step);
}

void MonsterBody::go_home(double step) {
	Vec3   way  = flat(_home - world_at());
	double left = glm::length(way);
	if (left < 1 || gets_nowhere(left, step)) {  // until it is home, it notices nobody
		_returning = false;
		return stand();
	}
	face(way);
	velocity = Vec3{0, velocity.y, 0} + aside(way / left) * speed;
}

void MonsterBody::strike_out(const Vec3& way, double distance) {
	if (_tell_kind != Tell::Strike) {
		stand();
		if (_tell_kind != Tell::Charge) face(way);
		return;
	}
	if (distance <= MobAi::MELEE_RANGE * 0.6) return stand();
	walk(way, speed * (_lunge > 0 ? PUSH : CREEP));
}

// Heals a monster that can't reach its target: so nobody gains by shooting it from a rock, from the water or from beyond
// its ground.
void MonsterBody::recover(double step) {
	const bool a_second_on = int(_kept_off) != int(_kept_off - step);
	if (_kept_off < KEPT_OFF || !a_second_on || hp >= hp_max) return;
	hp = std::min(hp_max, hp + std::max<int64_t>(1, rounded(double(hp_max) * REGAINS)));
	refresh();
}

void MonsterBody::chase(const Vec3& way, double distance, double step) {
	// Monsters surround their target: each has a place of its own in a ring.
	int    place  = std::max(slot, 0), ring = place / PLACES % RINGS;
	double angle  = (place % PLACES + ring * 0.5) / PLACES * TAU;
	double range  = MobAi::attack_range(data), run = chase_speed(data.difficulty, distance);
	Vec3   here   = world_at(), target = here + way;
	double out    = ring ? std::min(range * 1.5, CHASE_RANGE - 1) : range * 0.8;  // farther away it would lose interest
	Vec3   want   = way + Vec3{std::cos(angle), 0, std::sin(angle)} * out;
	// Monsters in the outer ring are too far away to strike, so one that has reached its place there goes on to the
	// target.
	_came_round = _came_round ? distance < range * 1.5 + 2 : glm::length(want) <= 0.3;
	// Near the edge of its ground, its place may lie outside, and the nearest place inside may be too far away to strike.
	// Then it goes straight to the target.
	if (_came_round || (leash.beyond(here + want) > 0 && flat_distance(leash.clamped(here + want), target) > range * 0.9)) want = way;
	face(want);
	bool goes = walk(want, run) && std::hypot(velocity.x, velocity.z) > 0.5 && _aside <= 0;
	_kept_off = goes ? std::max(0.0, _kept_off - step) : _kept_off + step;
	recover(step);
	if (!goes) return;
	Vec2 push = MobWander::separation({at().x, at().z}, near_siblings()) * (run * 0.5);
	velocity += Vec3{push.x, 0, push.y};
}

// From how far it begins to strike. Weapons reach farther than claws: a monster that waited until its claws can reach
// would die before its first blow. So it winds up while it is still walking, and has arrived when the blow lands. At the
// edge of its ground it can't come closer, so there only its own reach counts: it must not strike where nobody could
// strike back.
double MonsterBody::strikes_from(const Vec3& way) const {
	const double range = MobAi::attack_range(data);
	if (shoots() || _attack_wait > 0) return range;
	const double room = flat_distance(world_at(), leash.clamped(world_at() + way));
	return std::min(range + std::min(room, speed * (CREEP * MELEE_TELL + PUSH * LUNGE * AnimPose::ATTACK_CONTACT)), FARTHEST_LUNGE);
}

void MonsterBody::fight_here(const Vec3& way, double distance) {
	stand();
	if (MobAi::move_intent(data, distance) < 0 && distance > 0.01) walk(way * (-2 / distance), speed);
	if (_attack_wait > 0) return;
	if (MobAi::summon_ready(data, live_minions(), _summon_wait)) {
		_attack_wait = STRIKE_AGAIN;
		_summon_wait = MobAi::SUMMON_AGAIN;
		return wind_up(Tell::Call, -12, 0.8);
	}
	if (!free_line()) return void(walk(way, speed));  // walks round what is in the way
	if (another_begins(*this, *_target)) {
		if (distance > MobAi::attack_range(data)) walk(way, speed);  // meanwhile it comes closer
		return;
	}
	_attack_wait = STRIKE_AGAIN;
	_swing_at    = _target;
	face(way);
	wind_up(shoots() ? Tell::Shot : Tell::Strike, -14, 0.55);
}

void MonsterBody::wind_up(Tell kind, double db, double pitch) {
	_detours   = 0;
	_tell_kind = kind;
	_tell = _tell_length = MobAi::tell_time(data, MELEE_TELL);
	_surprised = false;
	sound("swing_hv", db, pitch);
}

void MonsterBody::wander(double step) {
	if (_wander_wait > 0) {
		_wander_wait -= step;
		return stand();
	}
	Vec3 here = world_at(), way{_wander_to.x - here.x, 0, _wander_to.y - here.z};
	if (MobWander::arrived({here.x, here.z}, _wander_to)) {
		next_waypoint();
		_wander_wait = MobWander::wait(_wander_key, _wander_step);
		return stand();
	}
	if (!walk(way, speed * MobWander::SPEED) || gets_nowhere(glm::length(way), step)) return next_waypoint();
	face(flat(velocity));
}

void MonsterBody::next_waypoint() {
	_wander_step++;
	_wander_to = MobWander::waypoint(_wander_key, _wander_step, {leash.centre.x, leash.centre.z}, leash.radius, {_home.x, _home.z});
	const Vec3 inside = leash.clamped({_wander_to.x, 0, _wander_to.y});
	_wander_to = {inside.x, inside.z};
	_nearest   = 1e9;
	_detours   = 0;
}

// ---- feet

void MonsterBody::stand() { velocity.x = velocity.z = 0; }

void MonsterBody::face(const Vec3& way) {
	if (std::hypot(way.x, way.z) > 0.01) turn_y(std::atan2(way.x, way.z));
}

Vec3 MonsterBody::aside(const Vec3& way) const {
	if (_aside <= 0) return way;
	const double turn = radians(75 + 35 * std::max(0, _detours - 2));  // after several vain detours it also walks backwards, to get out of a narrow place
	double s = std::sin(turn) * _side, c = std::cos(turn);
	return {way.x * c + way.z * s, 0, way.z * c - way.x * s};
}

// Walks along `way`, at most to the edge of its ground. Returns false when there is water in the way. It looks no farther
// ahead than it wants to go.
bool MonsterBody::walk(const Vec3& way, double speed) {
	stand();
	Vec3   here = world_at(), to = flat(leash.clamped(here + way) - here);
	double left = glm::length(to);
	if (left < 0.02) return true;
	to           = aside(to / left);
	Vec3 probe   = here + to * std::min(speed * LOOK_AHEAD, left);
	if (_links.water(probe.x, probe.z) && !_links.water(here.x, here.z)) return false;
	velocity += to * (speed * std::min(1.0, left / 0.3));
	return true;
}

bool MonsterBody::gets_nowhere(double left, double step) {
	if (left < _nearest - 0.2) {
		_nearest = left;
		_stuck   = 0;
	}
	_stuck += step;
	if (_stuck < GIVES_UP) return false;
	_stuck = 0;
	return true;
}

std::vector<Vec2> MonsterBody::near_siblings() const {
	std::vector<Vec2> out;
	for (auto& other : parent()->children()) {
		if (out.size() == 6) break;
		if (other.get() == this || !other->visible || flat_distance(other->at(), at()) > MobWander::SEP_RADIUS) continue;
		if (other->as<MonsterBody>()) out.push_back({other->at().x, other->at().z});
	}
	return out;
}

int MonsterBody::live_minions() {
	std::erase_if(minions, [](auto& minion) { return !minion || minion->dead() || minion->going(); });
	return int(minions.size());
}
