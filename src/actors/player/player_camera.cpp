#include "actors/player/player_camera.h"

#include "actors/player/player_body.h"
#include "core/noise.h"
#include "rules/feel/juice.h"
#include "rules/movement/cam_rig.h"

namespace {

constexpr double PITCH_DOWN = -1.2, PITCH_UP = 0.6;  // rad
constexpr double SLENDER    = 0.9;                   // m across: lamp posts and trunks. Building blocks are 1 m
constexpr double CLEARS     = 0.25;                  // m to either side of the camera's way from the head: a bit more than the lens needs
constexpr double IN_FACE    = 1.8;                   // m before the eye, where even a post hides too much
constexpr double SOON       = 0.6, COMES_IN = 12;    // rad to either side: what is nearer may soon be behind the player; share of the way a second
constexpr double STRAIGHT   = 0.5;                   // rad to either side
constexpr double TURNS_FOR  = 1, FOLLOW_SPEED = 6;   // s; share of the remaining turn a second
constexpr double ASIDE      = 2.1;                   // m that the camera moves to the right while the player talks to somebody
constexpr double CRAMPED    = 2.4;                   // m: when the camera is nearer than this behind the player, it also rises
constexpr double RISES      = 1.2;                   // m at most
constexpr double HEAD       = -0.8;                  // m above the pivot
constexpr double LOW        = 0.5;                   // of half the picture's height below its middle: there one sees the head when the camera is near
constexpr double WIDER      = 24;                    // ° that such a near camera sees more, so that the monster is in the picture, too
constexpr double LIES_LOWER = 0.55;                  // rad: the camera bows to show players who lie on the ground
constexpr Vec3   LENS       = {0.18, 0.13, -0.07};   // m from the camera's middle to a corner of the nearest plane that it draws, on the widest and tallest screens

void replace_weaker(double& running, double now) {
	if (std::abs(now) > std::abs(running)) running = now;
}

}  // namespace

PlayerCamera::PlayerCamera(PlayerBody& body)
	: _body(body), _yaw(&body.make<Node>("Yaw")), _pitch(&_yaw->make<Node>("Pitch", Vec3{0, PIVOT_Y, 0})),
	  _eye(&_pitch->make<CameraNode>("Camera")) {
	_eye->at(HOME);
}

void PlayerCamera::look(const Vec2& radians) {
	yaw(yaw() - radians.x);
	_pitch->turn_x(clamp(_pitch->turn().x - radians.y, PITCH_DOWN, PITCH_UP));
}

void PlayerCamera::attend(const Vec3& somebody, double seconds) {
	_attended   = somebody;
	_turning    = TURNS_FOR;
	_aside_left = seconds;
}

void PlayerCamera::turn_to_attended(double seconds) {
	if (_turning <= 0) return;
	const Vec3   way = _attended - _body.world_at();
	const double off = shorter_arc(yaw(), std::atan2(-way.x, -way.z));
	_turning = std::abs(off) < STRAIGHT ? 0 : _turning - seconds;
	if (_turning > 0) yaw(yaw() + off * clamp(FOLLOW_SPEED * seconds, 0, 1));
}

Vec3 PlayerCamera::heading() const { return forward_minus_z(yaw()); }

Vec3 PlayerCamera::forward() const { return glm::normalize(-Vec3{_eye->world()[2]}); }

void PlayerCamera::shake(double power) { _trauma = std::min(1.0, std::max(_trauma, power * _body.facts.juice)); }
void PlayerCamera::shake_kind(std::string_view kind) { shake(Juice::trauma_of(kind)); }
void PlayerCamera::fov_kick(std::string_view kind) { replace_weaker(_fov_kick, Juice::fov_kick_of(kind, _body.facts.juice)); }

void PlayerCamera::punch_in(std::string_view kind) {
	replace_weaker(_punch, Juice::punch_dolly(kind, _body.facts.juice));
	replace_weaker(_punch_fov, Juice::punch_fov(kind, _body.facts.juice));
}

// Creatures never push the camera.
double PlayerCamera::probe(const Vec3& from, const Vec3& to, double narrow) {
	Scene* scene = _body.scene();
	if (!scene) return -1;
	std::vector<const Node*> passed{&_body};
	for (int i = 0; i < 4; i++) {
		auto hit = scene->ray(Vec3{_pitch->world() * Vec4{from, 1}}, Vec3{_pitch->world() * Vec4{to, 1}}, passed, narrow);
		if (!hit) return -1;
		bool creature = false;
		for (const char* group : {"monster", "npc", "player", "remote_player"}) creature |= hit->node->in_group(group);
		if (!creature) return hit->distance;
		passed.push_back(hit->node);
	}
	return -1;
}

// Where the eye belongs, from the pivot.
Vec3 PlayerCamera::place_behind(double seconds) {
	// Beside a wall the camera would be inside it: so it moves closer to the player's middle.
	double side = probe({0, HOME.y, 0}, {_shoulder + CamRig::MARGIN, HOME.y, 0}, SLENDER);
	side        = side < 0 ? _shoulder : std::max(0.0, side - CamRig::MARGIN);

	// A thin post doesn't push the camera forward, unless it is right in front of it: so the camera glides past posts
	// while the player stands still.
	auto   reach = [&](double narrow) { return CamRig::pulled_distance(probe({side, HOME.y, 0}, {side, HOME.y, HOME.z}, narrow), HOME.z); };
	double wall = reach(SLENDER), post = reach(0);
	// Behind a doorway's edge there is room for the camera, but not on its way there: it would end up inside the head.
	for (double x : {-CLEARS, CLEARS}) {
		const Vec3   lens{x, 0, 0}, there{side, HOME.y, wall};
		const double edge = probe(lens, there + lens, SLENDER);
		if (edge >= 0) wall = std::max(std::min(CamRig::MIN_DIST, wall), wall * edge / glm::length(there));
	}
	bool   hides = post < wall && post > wall - IN_FACE && _distance <= wall;
	_distance = hides ? blend(_distance, post, clamp(CamRig::RECOVER_SPEED * seconds, 0, 1)) : CamRig::recover(_distance, wall, seconds);

	// Walls that turning would bring behind the player pull the camera in by and by, or else it would leap when they do.
	double soon = HOME.z;
	for (double turn : {-0.45, -0.25, -0.1, 0.1, 0.25, 0.45}) {  // rad
		const Vec3   from{side, HOME.y, 0}, way{std::sin(turn), 0, std::cos(turn)};
		const double its = CamRig::pulled_distance(probe(from, from + way * HOME.z, SLENDER), HOME.z);
		soon             = std::min(soon, blend(its, HOME.z, std::abs(turn) / SOON));
	}
	if (soon < _distance) _distance = blend(_distance, soon, clamp(COMES_IN * seconds, 0, 1));
	return {side, HOME.y, _distance};
}

// When the player's back is to a wall, the camera is too near to see the player or the monster before them. So it rises and
// bows until the head is where one usually sees it.
Vec3 PlayerCamera::rise_above(Vec3 eye, double seconds) {
	const double pitch = _pitch->turn().x;
	const Vec3   up{0, std::cos(pitch), -std::sin(pitch)};  // along the wall, also while the player looks down: or else the eye would get in front of the head
	_cramped = clamp((CRAMPED - eye.z) / (CRAMPED - CamRig::MIN_DIST), 0, 1);
	if (_cramped > 0) {
		const double roof = probe(eye, eye + up * (RISES * _cramped + CamRig::MARGIN), SLENDER);
		eye += up * (roof < 0 ? RISES * _cramped : std::max(0.0, roof - CamRig::MARGIN));
	}
	const Vec3 way = eye - up * HEAD;  // from the head, which stays below the pivot
	eye.x *= std::min(1.0, std::hypot(way.y, way.z) / HOME.z);                            // or else the player would leave the picture on the left
	const double bow = std::max(std::atan2(way.y, way.z) - std::atan(LOW * std::tan(radians(_eye->fov) / 2)), _body.facts.fallen ? LIES_LOWER : 0.0);
	const double down = _body.facts.fallen ? 1 : 1 - clamp(pitch / PITCH_UP, 0, 1);  // who looks up wants to see what is there
	_eye->turn_x(blend(_eye->turn().x, -std::min(bow * down, pitch - PITCH_DOWN), clamp(6 * seconds, 0, 1)));
	return eye;
}

// Slides the eye toward the head until its whole lens is on the player's side of every wall.
Vec3 PlayerCamera::keep_inside(const Vec3& eye) {
	double way = glm::length(eye), free = way, s = std::sin(_eye->turn().x), c = std::cos(_eye->turn().x);
	for (double x : {-LENS.x, LENS.x})
		for (double y : {-LENS.y, LENS.y}) {
			Vec3   corner{x, y * c - LENS.z * s, y * s + LENS.z * c};
			double wall = probe(corner, eye + corner, SLENDER);
			if (wall >= 0) free = std::min(free, std::max(0.0, wall - 0.02));
		}
	return free < way ? eye * (free / way) : eye;
}

void PlayerCamera::step(double seconds) {
	auto   share  = [&](double rate) { return clamp(rate * seconds, 0, 1); };
	bool   first  = _body.first_person;
	bool   moving = _body.ground_speed() > 0.5 && _body.on_floor();
	double sway   = !moving ? 0 : (_body.running ? 0.055 : 0.032) * (first ? 0.5 : 1);
	_bob          = moving ? _bob + seconds * (_body.running ? 11 : 7) : blend(_bob, 0, share(8));

	turn_to_attended(seconds);
	_aside_left = std::max(0.0, _aside_left - seconds);
	_shoulder   = blend(_shoulder, _aside_left > 0 ? ASIDE : HOME.x, share(3));
	Vec3 home{0};
	if (first) {
		_cramped  = 0;
		_distance = HOME.z;  // when third person comes back, the camera starts at its full distance
		_eye->turn_x(0);
	} else {
		home = rise_above(place_behind(seconds), seconds);
	}
	_punch = Juice::punch_decay(_punch, seconds);
	home.z *= 1 - _punch;

	Vec3   target = home + Vec3{std::cos(_bob * 0.5) * sway * 0.6, -std::abs(std::sin(_bob)) * sway, 0};
	double roll   = std::sin(_bob * 0.5) * sway * 0.25;
	if (_trauma > 0) {
		static const Noise noise(20261018, 2);
		_trauma      = Juice::decay(_trauma, seconds);
		double shake = Juice::shake_amount(_trauma), t = _body.now();
		target.x += noise.at(t * 28, 0) * Juice::MAX_OFFSET.x * shake;
		target.y += noise.at(0, t * 28) * Juice::MAX_OFFSET.y * shake;
		roll += noise.at(t * 22, 91) * Juice::MAX_ROLL * shake;
	}
	Vec3 at = blend(_eye->at(), target, share(12));
	if (!first) {
		at = keep_inside({at.x, at.y, std::min(at.z, target.z)});  // in at once, out by and by
		_body.show_avatar(CamRig::body_visible(glm::distance(at, Vec3{0, HEAD, 0})));
	}
	_eye->at(at);
	if (!first) {
		Vec3   p      = _eye->world_at();
		double lifted = CamRig::lift_to_ground(p.y, _body.ground(p.x, p.z));
		if (lifted > p.y) _eye->world_at({p.x, lifted, p.z});
	}

	double wanted = std::max(_body.running && moving ? FOV_RUN : FOV_WALK, FOV_WALK + WIDER * _cramped);
	_fov_kick     = Juice::fov_decay(_fov_kick, seconds);
	_punch_fov    = Juice::punch_decay(_punch_fov, seconds);
	wanted += clamp(_fov_kick + _punch_fov, -Juice::FOV_KICK_MAX, Juice::FOV_KICK_MAX);
	_eye->fov = blend(_eye->fov, wanted, share(4));
	_eye->turn_z(blend(_eye->turn().z, roll, share(6)));
}
