#include "actors/monsters/monster_body.h"

#include "actors/sight.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/content/balance.h"
#include "rules/land/terrain.h"
#include "rules/monsters/spawn_plan.h"

#include <algorithm>

namespace {

constexpr double KNOCK_BASE = 6, KNOCK_PER_DAMAGE = 0.5, KNOCK_MOST = 16, KNOCK_UP = 7;  // m/s
constexpr double STRIKE_HEIGHT = 2.6;                                                  // m
constexpr double SPRINT_FROM = 5, SPRINT = 1.3;
constexpr int    BIRTHPLACES = 6;  // to choose from

double spread(const Vec3& at) {  // so that a pack doesn't breathe in step
	return double(StableHash::fnv31(fill("pose_%d_%d", at.x * 4, at.z * 4)) % 1000) / 1000 * TAU;
}

}  // namespace

double Leash::beyond(const Vec3& place) const {
	if (radius <= 0) return -1e9;
	if (sides == Vec2{0}) return flat_distance(centre, place) - radius;
	return std::max(std::abs(place.x - centre.x) - sides.x, std::abs(place.z - centre.z) - sides.y);
}

Vec3 Leash::clamped(const Vec3& place) const {
	if (beyond(place) <= 0) return place;
	if (sides != Vec2{0}) return {clamp(place.x, centre.x - sides.x, centre.x + sides.x), place.y, clamp(place.z, centre.z - sides.y, centre.z + sides.y)};
	Vec3 way = Vec3{place.x - centre.x, 0, place.z - centre.z} * (radius / flat_distance(centre, place));
	return {centre.x + way.x, place.y, centre.z + way.z};
}

double MonsterBody::base_speed(int difficulty) {
	int d = std::clamp(difficulty, 1, 10);
	return 2.5 + (d <= 3 ? 0.6 : 0.55) * d;
}

double MonsterBody::chase_speed(int difficulty, double distance) { return base_speed(difficulty) * (distance > SPRINT_FROM ? SPRINT : 1); }

bool MonsterBody::reaches(const Vec3& from, const Vec3& to) {
	return flat_distance(from, to) <= STRIKE_REACH && std::abs(to.y - from.y) <= STRIKE_HEIGHT;
}

Vec3 MonsterBody::knock(const Vec3& at, const Vec3& from, double damage, double mult, double up) {
	double far   = flat_distance(from, at);
	Vec3   away  = far < 0.01 ? Vec3{0, 0, 1} : Vec3{at.x - from.x, 0, at.z - from.z} / far;
	double speed = clamp(KNOCK_BASE + damage * KNOCK_PER_DAMAGE, 0, KNOCK_MOST) * std::max(mult, 0.0);
	return away * speed + Vec3{0, clamp(up, 0, KNOCK_UP), 0};
}

MonsterBody::MonsterBody(const MonsterLinks& links, const Monster& record, const Vec3& ground, const Leash& leash, std::string key)
	: CharacterBody("Monster", monster_size(record.id).height, monster_size(record.id).radius), data(record), key(std::move(key)), leash(leash),
	  poise(record), _links(links), _view(*this, {height, radius}) {
	hp = hp_max = std::max<int64_t>(1, Balance::mob_hp(record));
	speed       = base_speed(record.difficulty);

	_home       = leash.clamped(ground);
	_home.y     = Footing::mob_spawn_y(ground.y, height);
	_wander_key = fill("%s@%d,%d", record.id.empty() ? "mob" : record.id, rounded(_home.x), rounded(_home.z));
	_wander_to  = {_home.x, _home.z};
	_view.build(links.models, data, this->key, links.flat_shadow, spread(_home));
	join("monster");
}

void MonsterBody::enter() {
	world_at(_home);
	CharacterBody::enter();
	wake_or_rest();
}

void MonsterBody::wake_or_rest() { wants(_dead || _asleep ? EachFrame : EachFrame | EachStep); }

void MonsterBody::refresh() { _view.health(hp, hp_max, poise); }

void MonsterBody::change_into(const Monster& record) {
	const bool   unhurt = hp == hp_max;
	const double before = double(std::max<int64_t>(1, Balance::mob_hp(data)));
	data   = record;
	hp_max = std::max<int64_t>(1, rounded(double(hp_max) / before * double(Balance::mob_hp(record))));  // rare monsters and those of the tower keep their extra hit points
	hp     = unhurt ? hp_max : std::min(hp, hp_max);
	speed  = base_speed(record.difficulty);
	_view.name(record);
	refresh();
}

void MonsterBody::make_rare() {
	if (_rare) return;
	_rare = true;
	hp = hp_max = std::max<int64_t>(1, rounded(double(hp_max) * Balance::RARE_HP_MULT));
	_view.glitter();
	_view.name(data);
	refresh();
}

void MonsterBody::sleep(bool on) {
	if (_dead || _remote || on == _asleep) return;
	_asleep = on;
	if (on) stop_fighting();  // a sleeping monster must not count as winding up: its friends would wait for ever for their turn
	else settle();
	wake_or_rest();
}

bool MonsterBody::clear_of_rocks(const Vec3& at) const {
	const double ground = _links.ground(at.x, at.z);
	const auto   hit    = scene()->ray({at.x, ground + 8, at.z}, {at.x, ground - 1, at.z}, {this});
	return !hit || hit->node->kind() == Kind::CharacterBody || hit->at.y < ground + 0.6;
}

// A monster may be born in a rock or on top of one. Then it steps aside, to the same place on every device.
void MonsterBody::settle() {
	if (_settled || !on_land || belongs != ToZone || !scene()) return;
	_settled = true;
	if (clear_of_rocks(_home)) return;
	for (int i = 0; i < 24; i++) {
		double away = 1.5 * (1 + i / 8), angle = i % 8 * TAU / 8;
		Vec3   spot = leash.clamped(_home + Vec3{std::cos(angle), 0, std::sin(angle)} * away);
		if (!clear_of_rocks(spot) || _links.water(spot.x, spot.z)) continue;
		_home = {spot.x, Footing::mob_spawn_y(_links.ground(spot.x, spot.z), height), spot.z};
		return world_at(_home);
	}
}

// ---- blows

Vec3 MonsterBody::wound(const Vec3& from) const {
	const Vec3   at  = world_at();
	const double far = std::max(flat_distance(from, at), 0.01);
	const Vec3   rim = Vec3{from.x - at.x, 0, from.z - at.z} * (std::min(radius * 0.7, far) / far);
	return at + rim + Vec3{0, clamp(from.y - at.y, -0.25 * height, 0.25 * height), 0};
}

Vec3 MonsterBody::edge(const Vec3& from) const {
	const Vec3   at = world_at(), way = at - from;
	const double far = std::max(std::hypot(way.x, way.z), 0.01);
	return at + Vec3{way.z, 0, -way.x} * (radius / far) + Vec3{0, clamp(from.y + 0.5 - at.y, 0, 0.5 * height), 0};
}

bool MonsterBody::take_damage(int64_t amount, double poise_hit) {
	if (_dead) return false;
	hp -= std::max<int64_t>(amount, 0);
	_view.struck(_links.juice);
	if (_surprised) _surprised = false, _notice = _attack_wait = 0;  // a monster that is struck before it has noticed anybody fights back at once
	bool broke = poise.hit(poise_hit);
	refresh();
	if (broke) reel();
	if (hp > 0 || _dead) return false;  // a listener to `staggered` may already have killed it
	die();
	return true;
}

void MonsterBody::reel() {
	sound("hurt", -4, 1);
	_view.say(fill("%s 띠용~", Poise::face((data.id.empty() ? "mob" : data.id) + key)), Poise::STAGGER);
	staggered(*this);
}

void MonsterBody::knockback(const Vec3& from, double damage, double mult, double up) {
	if (_dead) return;
	Vec3 push  = knock(world_at(), from, damage, mult, up);
	_knock     = {push.x, 0, push.z};
	velocity.y = std::max(velocity.y, push.y);
}

// ---- death and return

void MonsterBody::stop_fighting() {
	_tell = _lunge = _charge_run = _rest = 0;
	_charging = false;
	_swing_at = {};
	hide_bolt();
}

void MonsterBody::drop_out() {
	_dead = true;
	_lives++;
	stop_fighting();
	leave("monster");  // out of the group, so that the next blow doesn't aim at a dead one
	solid(false);
	wake_or_rest();
}

void MonsterBody::die() {
	drop_out();
	_dying    = true;
	_dead_for = 0;
	_view.fall(0);
	died(*this);
	if (scene() && !going()) _back_in = respawn;
}

void MonsterBody::update(double seconds) {
	_view.tick(seconds);
	if (_dying) {
		_dead_for += seconds;
		_view.fall(_dead_for);
		if (_dead_for >= AnimPose::DEATH_SEC) {
			_dying = visible = false;
			if (belongs == ToSummoner && respawn <= 0) return remove_later();
		}
	}
	if (!_dead && !_remote) {  // also while it sleeps
		bool shows = reeling() || poise.ratio() < 1;
		poise.pass(seconds);
		if (shows) refresh();
	}
	if (_back_in > 0 && (_back_in -= seconds) <= 0 && _dead) come_back(next_birthplace());
}

// Where it comes back after its death: where the player isn't looking, if there is such a place, and never inside a rock.
Vec3 MonsterBody::next_birthplace() const {
	if (!roams || _remote || leash.radius <= 0 || !_target) return _home;
	Vec3 spot;
	for (int i = 0; i < BIRTHPLACES; i++) {
		spot = SpawnPlan::respawn_spot(zone.empty() ? key : zone, slot, _lives + i * 1000, _target->world_at(), {leash.centre.x, _home.y, leash.centre.z}, leash.radius);
		if (on_land) spot.y = Footing::mob_spawn_y(_links.ground(spot.x, spot.z), height);
		if (!watched(*scene(), spot) && (!on_land || clear_of_rocks(spot))) break;
	}
	return on_land && !clear_of_rocks(spot) ? _home : spot;
}

void MonsterBody::come_back(const Vec3& at) {
	hp    = hp_max;
	_dead = _dying = _asleep = _returning = _seen = _surprised = false;
	_back_in = _notice = _wander_wait = _charge_wait = 0;
	_attack_wait = std::max(_attack_wait, 1.0);
	stop_fighting();
	world_at(at);
	velocity = _knock = Vec3{0};
	visible           = true;
	_view.stand_up();
	join("monster");
	solid(true);
	refresh();
	wake_or_rest();
}

// ---- as a copy of another player's monster

void MonsterBody::follow_host(bool on) {
	if (on == _remote) return;
	_remote   = on;
	_told     = false;
	_asleep   = false;  // asleep, it would never move again
	last_word = 0;
	untold    = 0;
	velocity  = _knock = Vec3{0};
	if (_dead) _back_in = on ? 0 : respawn;
	stop_fighting();
	wake_or_rest();
}

void MonsterBody::net_apply(const Vec3& at, double yaw, int64_t now_hp, int64_t top_hp) {
	if (!std::isfinite(at.x + at.y + at.z + yaw)) return;
	_net_at  = at;
	_net_yaw = std::remainder(yaw, TAU);
	hp_max   = std::max<int64_t>(1, top_hp);
	if (_dead && now_hp > 0) {
		_lives++;
		come_back(at);
	}
	if (!std::exchange(_told, true)) world_at(at);  // nobody has seen it yet: it appears at this place at once, instead of moving there
	if (now_hp < hp && _flinched <= 0) _view.struck(_links.juice);
	hp = std::clamp<int64_t>(now_hp, 0, hp_max);
	refresh();
}

void MonsterBody::net_intend(const Intent& intent) {
	if (_dead || intent.left <= 0 || _tell > 0 || _lunge > 0) return;  // once for each blow
	_tell        = intent.left;
	_tell_length = std::max(intent.left, MobAi::tell_time(data, 0.5));
	_tell_kind   = intent.kind;
	_swing_at    = intent.kind == Tell::Shot ? intent.whom : nullptr;  // the bolt flies here, too
}

void MonsterBody::flinch() {
	_flinched = 0.5;  // s for which it shows the blow, until its host tells what it has lost
	_view.struck(_links.juice);
}

void MonsterBody::net_die() {
	if (_dead) return;
	drop_out();
	_dying    = true;
	_dead_for = 0;
	_view.fall(0);
}

void MonsterBody::net_vanish() {
	if (_dead) return;
	drop_out();
	visible = false;
}
