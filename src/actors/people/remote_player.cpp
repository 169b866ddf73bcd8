#include "actors/people/remote_player.h"

#include "actors/effects/comet.h"
#include "actors/player/horse_body.h"
#include "actors/player/player_attacks.h"
#include "core/text.h"
#include "models/beings/horse.h"
#include "models/beings/human.h"
#include "models/items/held_models.h"
#include "models/items/worn_models.h"
#include "rules/gear/held_items.h"
#include "rules/gear/weapons.h"
#include "rules/monsters/mob_ai.h"
#include "rules/movement/anim_pose.h"
#include "rules/movement/dodge.h"
#include "rules/movement/mount.h"
#include "rules/movement/swim.h"

namespace {

constexpr double HALF        = 0.9;   // m from the soles to the middle
constexpr double STRIDE      = 1.45;  // rad of the legs' swing in a metre
constexpr Vec3   NOWHERE{0, -1000, 0};  // until the first news
constexpr double EMOTE_WALKS = 1.2;   // m/s that end an emote

bool strikes(Act act) { return act == Act::Swing || act == Act::Skill || act == Act::Ultimate; }

const Weapon& held(const Look& look) { return weapon(HeldItems::split_key(look.right).shape); }

// Everybody sees the same person in the same colours.
HumanLook look_by(const std::string& name) {
	int seed = 0;
	for (char32_t letter : characters(name)) seed = int((int64_t(seed) * 31 + int64_t(letter)) % 100'000);
	HumanLook look;
	look.height = 1.78;
	look.hair   = HAIR_TONES[size_t(seed / 7) % std::size(HAIR_TONES)];
	look.cut    = seed / 3 % 3;
	look.shirt  = from_hsv({seed % 360 / 360.0, 0.55, 0.78});
	look.pants  = look.shirt.darkened(0.45);
	return look;
}

}  // namespace

RemotePlayer::RemotePlayer(Models& models, const Peer& who, Height ground, Height water)
	: Node("RemotePlayer", NOWHERE), id(who.id), crown(make<Node>("Crown")), _models(models), _ground(std::move(ground)), _water(std::move(water)), _own_name(who.own_name), _limbs(*this, human(models, look_by(who.own_name))) {
	join(GROUP);
	meta("peer") = int64_t{id};
	visible      = false;
	introduce(who);
	dress();
}

void RemotePlayer::introduce(const Peer& who) {
	meta("level") = int64_t{who.score.level};
	_wanted.look  = who.look;
}

void RemotePlayer::dress() {
	const std::string right = _wanted.rod ? "rod" : _wanted.look.right;
	_limbs.hold(right, _wanted.look.left);
	attach_held(_models, *_limbs.rig.body, right, _wanted.look.left);
	attach_gear(_models, *_limbs.rig.body, _wanted.look.worn);
	if (_wanted.horse != _worn.horse) {
		if (_horse) _horse->remove_later();
		_horse = {};
		if (_wanted.horse) _horse = add(std::make_unique<HorseBody>(_limbs, horse(_models, Mount::coat(_own_name).colour)));
		_limbs.ride(_wanted.horse);
		crown.at({0, _wanted.horse ? Mount::SEAT_Y : 0, 0});
	}
	_worn = _wanted;
}

void RemotePlayer::emote(int number) {
	_limbs.set_emote(number, 0);
	_emote_left = AnimPose::EMOTE_SEC;
}

void RemotePlayer::shoot(const Vec3& at) {
	_shot    = &PlayerAttacks::shot_of(*this, held(_worn.look).shot);
	_shot_to = at;
}

void RemotePlayer::fly(double seconds) {
	if (!_shot || !_shot->visible) return;
	Comet::fly(*_shot, MobAi::bolt_step(_shot->at(), _shot_to, held(_worn.look).shot.speed, seconds));
	_shot->visible = !MobAi::bolt_hits(_shot->at(), _shot_to);
}

Vec3 RemotePlayer::facing() const { return forward_minus_z(_limbs.rig.body->turn().y); }

// Throws the body back. Its pose straightens it again.
void RemotePlayer::flinch() { ease_x(_limbs.rig.body, 0.35); }

// ---- where they are

// The height on which they stand: the ground, or the water's surface on which they float.
double RemotePlayer::floor(double x, double z) const { return std::max(_ground(x, z), _water(x, z) - Swim::FLOAT_UNDER); }

// Only the height above the ground is told and smoothed: between two steps the ground may rise and fall.
void RemotePlayer::take(const Snapshot& news) {
	Snapshot over = news;
	over.at.y -= floor(news.at.x, news.at.z);
	_trail.take(over);
}

void RemotePlayer::move(double seconds) {
	const Vec3 before = at();
	Vec3       here   = _trail.now().at;
	const double bottom = _ground(here.x, here.z), water = _water(here.x, here.z);
	here.y = std::max(here.y + floor(here.x, here.z), bottom + HALF);  // lighter graphics have coarser hills
	at(here);

	PlayerLimbs::Bearing& now = _limbs.bearing;
	const bool   jumped = _trail.jumped() || !visible;
	const double walked = jumped ? 0 : flat_distance(before, here), feet = here.y - HALF;
	visible      = true;
	now.speed    = seconds > 0 ? walked / seconds : 0;
	now.swimming = !now.riding && Swim::deep_enough(water - bottom) && feet < water - Swim::KEEP_DEPTH;
	if (now.speed > 0.5) _limbs.walk += walked * STRIDE;
	else _limbs.walk *= 1 - eased(10, seconds);

	const double rise = jumped || seconds <= 0 ? 0 : (here.y - before.y) / seconds;
	_limbs.stroke = !now.swimming || std::abs(rise) < 0.8 ? 0 : rise < 0 ? -1 : 1;
	_limbs.swim   = std::fmod(_limbs.swim + seconds * (now.speed > 0.6 ? 4.6 : 2.2), TAU);
	_limbs.rig.body->turn_y(_trail.now().yaw);
}

// ---- what they do

double RemotePlayer::length(Act act) const {
	if (act == Act::Roll) return Dodge::TOTAL_SEC;
	if (act == Act::Eat) return PlayerAttacks::EAT_SEC;
	return held(_worn.look).swing.time;
}

void RemotePlayer::act(double seconds) {
	const Snapshot& now = _trail.now();
	_wanted.rod = now.act == Act::Fish;
	if (now.act != Act::Skill && now.act != Act::Ultimate) _wanted.horse = now.act == Act::Ride;  // these two are also done on horseback, so they don't tell whether there is a horse

	const bool lasts  = strikes(now.act) || now.act == Act::Eat || now.act == Act::Roll;
	const bool begins = lasts && (now.act != _told || now.act_share < _told_share);
	_told       = now.act;
	_told_share = now.act_share;
	if (begins) _next = now.act;
	if (_limbs.emoting() && !lasts) _next = Act::None;  // it was over before anybody could see it
	if (_next != Act::None && !_limbs.emoting() && (_done >= 1 || _next == Act::Roll)) {
		_doing = std::exchange(_next, Act::None);
		_done  = 0;
		_side  = -_side;
	}
	_done = std::min(1.0, _done + seconds / length(_doing));

	if (!_limbs.emoting()) return;
	_emote_left -= seconds;
	const bool over = _emote_left <= 0 || _limbs.bearing.speed > EMOTE_WALKS;
	_limbs.set_emote(over ? -1 : _limbs.emote(), 1 - _emote_left / AnimPose::EMOTE_SEC);
}

void RemotePlayer::pose(double seconds) {
	const bool busy   = _done < 1;
	_limbs.bearing.swinging = busy && strikes(_doing);
	_limbs.bearing.guarding = _trail.now().act == Act::Guard;
	if (_limbs.emoting()) {
		_limbs.emote_pose();
	} else {
		if (_limbs.bearing.swinging) _limbs.rig.swing(held(_worn.look).swing.style, _done, _side, _limbs.left_empty, seconds);
		else _limbs.rig.lower_arm(seconds);
		_limbs.walk_cycle(seconds);
	}
	if (busy && _doing == Act::Eat) PlayerAttacks::eat_pose(_limbs.rig, _done);
	_limbs.guard_pose(seconds);
	if (_trail.now().hp <= 0) return _limbs.rig.lie(seconds);
	if (busy && _doing == Act::Roll && !_limbs.bearing.swimming) _limbs.roll_pose(_done);
	else _limbs.swim_pose(seconds);
}

void RemotePlayer::tick(double seconds) {
	_bubble.tick(seconds);
	_trail.tick(seconds);
	fly(seconds);
	if (!_trail.begun()) return;
	move(seconds);
	act(seconds);
	pose(seconds);
}
