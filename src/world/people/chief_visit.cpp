#include "world/people/chief_visit.h"

#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "engine/frame/frame.h"
#include "world/stage.h"
#include "world/village/villagers.h"

namespace {

constexpr double TALKS_AT = 2.1;  // m before the player and to their right: on the left, the player's back would hide him
constexpr double ASIDE    = -28;  // °
constexpr double LOOK_EVERY = 0.5;  // s
constexpr double NOD        = 0.24;  // radians that the camera looks further down, so that both of them stand above his words on the screen

// Where he may come from, the best first: ° from where the player looks, and m.
constexpr double SIDES[] = {-45, -30, -60, 45, 30, 60, 0, -80, 80, -110, 110};
constexpr double AWAY[]  = {3.3, 4, 5};

Vec3 up(double y) { return {0, y, 0}; }

}  // namespace

// Where the player will stand: a new character is still falling to the ground.
Vec3 ChiefVisit::player() const {
	const Vec3 here  = _stage.body.world_at();
	auto       floor = _stage.scene.ray(here, here - up(4), {&_stage.body, _chief.get()});
	return floor ? floor->at + up(PlayerBody::HEIGHT / 2) : here;
}

std::optional<Vec3> ChiefVisit::floor_at(const Vec3& near) const {
	auto floor = _stage.scene.ray(near + up(1.2), near - up(2), {&_stage.body, _chief.get()});
	if (!floor || std::abs(floor->at.y - (near.y - PlayerBody::HEIGHT / 2)) > 0.6) return {};
	return floor->at + up(NpcBody::HEIGHT / 2);
}

// Is there nothing solid between both places? Checks the width of a man, from knee to head.
bool ChiefVisit::free_line(const Vec3& from, const Vec3& to) const {
	const Vec3 way   = glm::normalize(Vec3{to.x - from.x, 0, to.z - from.z});
	const Vec3 aside = Vec3{-way.z, 0, way.x} * (NpcBody::RADIUS + 0.1);
	for (double y : {-0.4, 0.35})
		for (double side : {-1.0, 0.0, 1.0})
			if (_stage.scene.ray(from + up(y) + aside * side, to + up(y) + aside * side + way * 0.5, {&_stage.body, _chief.get()})) return false;
	return true;
}

std::optional<ChiefVisit::Way> ChiefVisit::way_here() const {
	const Vec3   you    = player();
	const double facing = _stage.body.cam_yaw();
	for (double aside : {ASIDE, -ASIDE, 0.0, -70.0, 70.0}) {
		auto to = floor_at(you + forward_minus_z(facing + radians(aside)) * TALKS_AT);
		if (!to) continue;
		for (double side : SIDES)
			for (double away : AWAY) {
				auto from = floor_at(you + forward_minus_z(facing + radians(side)) * away);
				if (from && free_line(*from, *to)) return Way{*from, *to};
			}
	}
	return {};
}

void ChiefVisit::come(std::function<void()> arrived) {
	end();
	NpcBody* chief = _stage.villagers.find("village_chief");
	if (!chief) return arrived();
	_chief       = *chief;
	_home        = chief->home;
	_home_facing = chief->turn().y;
	_arrived     = std::move(arrived);

	const Vec3 you = player();
	const auto way = way_here();
	if (!way) {  // in a corner to which nobody can walk, he simply appears
		chief->at(you + forward_minus_z(_stage.body.cam_yaw() + radians(ASIDE)) * TALKS_AT);
		return arrive();
	}
	chief->at(way->from);
	chief->walk_to(way->to);
	_stage.body.face_point(way->to, LONGEST + 3);
	chief->arrived.once(*this, [this] { arrive(); });
	_stage.frame.after(*this, LONGEST, [this] { arrive(); });
}

void ChiefVisit::arrive() {
	auto arrived = std::exchange(_arrived, nullptr);
	if (!arrived) return;
	if (_chief) {
		_chief->busy = true;
		_chief->look_at(_stage.body, 600);
		_stage.body.face_point(_chief->world_at(), 3);
		nod(NOD);
	}
	arrived();
}

void ChiefVisit::nod(double radians) {
	_stage.frame.tween(*this, "nod").run(0.8, [this, radians, from = _nod](double share) {
		const double now = blend(from, radians, share);
		_stage.body.camera.look({0, now - std::exchange(_nod, now)});
	});
}

void ChiefVisit::leave() {
	if (!_chief) return;
	nod(0);
	_chief->busy = false;
	const Vec3 here = _chief->world_at(), home = Vec3{_home.x, here.y, _home.z} - here;
	const double straight = std::atan2(-home.x, -home.z);
	Vec3 to = here;
	for (double turn : {0, 30, -30, 60, -60, 90, -90, 130, -130})
		if (Vec3 far = here + forward_minus_z(straight + radians(turn)) * 12.0; free_line(here, far)) {
			to = far;
			break;
		}
	_chief->walk_to(to, true);
	_stage.frame.after(*this, LOOK_EVERY, [this] { slip_home(); });
}

bool ChiefVisit::watched() const {
	const Vec3 eye = _stage.body.camera.at(), way = _chief->world_at() - eye;
	if (glm::length(way) < 6) return true;
	if (glm::dot(glm::normalize(way), _stage.body.camera.forward()) < 0.45) return false;  // he must be outside of the picture on the widest screen
	return !_stage.scene.ray(eye, _chief->world_at() + up(0.7), {&_stage.body, _chief.get()});
}

void ChiefVisit::slip_home() {
	if (!_chief) return;
	if (watched()) return _stage.frame.after(*this, LOOK_EVERY, [this] { slip_home(); });
	end();
}

void ChiefVisit::end() {
	_arrived = nullptr;
	if (!_chief) return;
	NpcBody& chief = *_chief;
	_chief = {};
	chief.busy = false;
	chief.look_at(_stage.body, 0);
	chief.live_at(_home);
	chief.turn_y(_home_facing);
	if (_nod != 0) nod(0);
}
