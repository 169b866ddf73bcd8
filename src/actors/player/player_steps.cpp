// The body's fixed step. The order of the lines matters: each one uses what the lines above it have worked out. Whether it
// stands on the floor is known from the step before.
#include "actors/player/player_body.h"
#include "rules/feel/juice.h"
#include "rules/land/terrain.h"
#include "rules/movement/dodge.h"
#include "rules/movement/locomotion.h"
#include "rules/movement/mount.h"
#include "rules/movement/swim.h"

namespace {

constexpr double TURN_SPEED   = 9;     // per s; how fast the avatar turns to where the body faces
constexpr double DOUBLE_PRESS = 0.35;  // s between two jumps that mean "fly"
constexpr double HALF         = PlayerBody::HEIGHT / 2;

int64_t ms(double seconds) { return seconds < 0 ? -1 : std::llround(seconds * 1000); }  // as buffers count; -1: nothing waits in them

}  // namespace

void PlayerBody::step(double step) {
	_elapsed += step;
	attacks.fly(step);
	_face_lock = std::max(0.0, _face_lock - step);
	if (!facts.creative) flying = false;

	fall(step);
	if (!input_locked && fresh(Action::Jump)) jump();
	Vec2 wish = wished_way();
	choose_speed(wish);
	guard_or_dodge(wish, step);
	if (flying) velocity.y = input_locked ? 0 : (_links.input.held(Action::Jump) - (_links.input.down(Key::Shift) || _links.controls.dive)) * FLY_SPEED * 0.7;
	if (_flinch > 0) {
		_flinch = std::max(0.0, _flinch - step);
		wish    = {0, 0};
	}
	in_water(step);
	run(wish, step);

	double falling = velocity.y, driven = ground_speed();
	slide(step, flying || swimming ? 0 : Physics::FLOOR_SNAP);
	recover(step);
	turn_body(step);
	pose(step, falling);

	// Movement up to the speed that the body can reach itself is honest; anything beyond that came from elsewhere, and may
	// be cheating.
	Vec3 here = world_at();
	moved_on(std::hypot(here.x - _last_at.x, here.z - _last_at.z), step, std::max(speed, driven), _elapsed, facts.creative || _flinch > 0);
	_last_at = here;

	act();
	_was_locked = input_locked || facts.typing;
	_rmb_down   = _links.input.down(MouseButton::Right);
	tell_others();
}

// The key press that closed a window doesn't count for the body.
bool PlayerBody::fresh(Action action) const { return !_was_locked && _links.input.fresh(action); }

void PlayerBody::fall(double step) {
	if (!flying && !swimming && !on_floor()) {
		bool held = !input_locked && _links.input.held(Action::Jump);
		velocity.y = Locomotion::clamp_fall(velocity.y - Locomotion::GRAVITY * Locomotion::gravity_scale(velocity.y, held) * step);
	}
	double y = world_at().y;
	if (on_floor()) {
		_air_time = 0;
		_air_peak = y;
		_jumped   = false;
		bool waits = Locomotion::jump_buffered(ms(_jump_at), ms(now()));
		if (waits && !input_locked && !flying && !swimming) {
			velocity.y = Locomotion::JUMP_SPEED;
			_jumped    = true;
		}
		_jump_at = -1;
	} else {
		_air_time += step;
		_air_peak = std::max(_air_peak, y);
	}
	if (flying || swimming || wading || riding) plunging = false;
}

void PlayerBody::jump() {
	bool again = _last_jump >= 0 && _elapsed - _last_jump < DOUBLE_PRESS;
	_last_jump = _elapsed;
	if (facts.creative && !facts.jailed && again) {
		flying     = !flying;
		velocity.y = 0;
		if (flying && riding) ride_blocked("날려면 말에서 내려야 한다.");
	} else if (flying || swimming) {
		// Nothing to do here: while the key is held, the body rises anyway.
	} else if (!_jumped && Locomotion::can_jump(on_floor(), _air_time)) {
		velocity.y = Locomotion::JUMP_SPEED;
		_jumped    = true;
	} else {
		_jump_at = now();
	}
}

Vec2 PlayerBody::wished_way() {
	Controls& touch = _links.controls;
	if (input_locked) {
		touch.move = {0, 0};
		return {0, 0};
	}
	auto held = [&](Action action) { return _links.input.held(action) ? 1.0 : 0.0; };
	Vec2 wish{held(Action::MoveRight) - held(Action::MoveLeft), held(Action::MoveBack) - held(Action::MoveForward)};
	if (glm::length(wish) < 0.01 && glm::length(touch.move) > 0.01) wish = touch.move;
	return wish / std::max(1.0, glm::length(wish));
}

void PlayerBody::choose_speed(const Vec2& wish) {
	bool moving = glm::length(wish) > 0.1;
	running     = false;
	if (flying) {
		speed = FLY_SPEED;
		return;
	}
	if (riding) {
		running = moving;
		speed   = Mount::ride_speed(facts.speed_bonus);
		return;
	}
	running = moving && !input_locked && (_links.input.down(Key::Shift) || _links.controls.run);
	speed   = (running ? RUN_SPEED : BASE_SPEED) * (1 + facts.speed_bonus) * attacks.speed_mult();
}

// A guard held briefly is a roll, with any weapon; only a shield can be raised.
void PlayerBody::guard_or_dodge(const Vec2& wish, double step) {
	bool free = !input_locked && !build_mode && !flying && !riding;
	bool down = free && (_links.input.held(Action::Guard) || fresh(Action::Guard));  // also a tap between two steps
	if (down && !_guard_was_down) _guard_down_at = fresh(Action::Guard) ? now() : -1;
	if (!down && _guard_was_down) {
		if (_guard_down_at >= 0 && Dodge::is_tap(now() - _guard_down_at)) _dodge_wanted_at = now();
		_guard_down_at = -1;
	}
	_guard_was_down = down;

	bool wanted = Dodge::buffer_alive(now(), _dodge_wanted_at);
	if (wanted && free && !plunging && !is_rolling() && Dodge::can_start(now(), _dodge_at)) start_dodge(wish);
	else if (!wanted) _dodge_wanted_at = -1;

	_guard_hit      = std::max(0.0, _guard_hit - step);
	_guard_recharge = std::max(0.0, _guard_recharge - step);
	guard(down && can_guard() && !is_rolling());
	if (!guarding) return;
	_guard_time += step;
	running    = false;
	speed      = BASE_SPEED * Combat::GUARD_SLOW;
	_body_yaw  = cam_yaw();
	_face_lock = std::max(_face_lock, 0.15);
}

static Vec3 turned(const Vec2& wish, double yaw) {
	return {wish.x * std::cos(yaw) + wish.y * std::sin(yaw), 0, wish.y * std::cos(yaw) - wish.x * std::sin(yaw)};
}

void PlayerBody::start_dodge(const Vec2& wish) {
	Vec3 way         = turned(glm::length(wish) < 0.01 ? Vec2{0, 1} : wish, cam_yaw());
	_dodge_dir       = glm::normalize(way);
	_dodge_at        = now();
	_dodge_wanted_at = -1;
	attacks.drop();
	guard(false);
	_body_yaw  = std::atan2(-way.x, -way.z);
	_face_lock = std::max(_face_lock, Dodge::TOTAL_SEC);
	sound("jump", -8, 1.25);
	dodged();
}

void PlayerBody::in_water(double step) {
	if (flying) {
		swimming = wading = false;
		limbs.stroke = 0;
		return;
	}
	Vec3   at = world_at();
	double water = _links.water(at.x, at.z), bottom = ground(at.x, at.z), feet = at.y - HALF, depth = water - feet;
	bool   was_in = wading || swimming, shift = _links.input.down(Key::Shift);
	_ran_in = shift && (_ran_in || !swimming);
	wading   = bottom < water && depth > 0.05;
	// It begins to swim where the water is just deep enough to float. So that it doesn't switch to and fro there, it stops
	// swimming only in shallower water.
	swimming = Swim::deep_enough(water - bottom) && (swimming ? depth > Swim::KEEP_DEPTH : Footing::is_swim_depth(depth, bottom, water));
	if (wading || swimming) {
		if (!was_in) sound("splash", -10);
	} else if (was_in) {
		sound("step", -10);
	}

	if (!swimming) {
		limbs.stroke = 0;
		if (!wading) return;
		speed *= Swim::WADE_SLOW;
		running = false;
		return;
	}
	if (riding) ride_blocked("물에 들어가서 말에서 내렸다.");
	speed *= Swim::SWIM_SLOW;
	running = false;
	double level = std::max(water - Swim::FLOAT_UNDER, bottom), stroke = 0;
	if (!input_locked) stroke = _links.input.held(Action::Jump) - ((shift && !_ran_in) || _links.controls.dive);
	if (stroke > 0 && feet >= level) stroke = 0;  // up there it only floats
	limbs.stroke = stroke;
	velocity.y   = blend(velocity.y, Swim::lift(level, feet, stroke), eased(6, step));

	bool moving = ground_speed() > 0.6;
	limbs.swim += step * (moving ? 4.6 : 2.2);
	if (limbs.swim < TAU) return;
	limbs.swim -= TAU;
	if (moving) sound("splash", -20);
}

void PlayerBody::run(const Vec2& wish, double step) {
	Vec2 now_going{velocity.x, velocity.z};
	if (is_rolling()) {
		double fast = Dodge::speed() * Dodge::speed_mult(Dodge::progress(now(), _dodge_at));
		now_going   = Vec2{_dodge_dir.x, _dodge_dir.z} * fast;
		limbs.walk += step * 10;
	} else if (glm::length(wish) > 0.01) {
		Vec3 way  = glm::normalize(turned(wish, cam_yaw()));
		now_going = Locomotion::accel_toward(now_going, Vec2{way.x, way.z} * speed, step);
		limbs.walk += step * (running ? 14 : 9);
		if (_face_lock <= 0) _body_yaw = std::atan2(-way.x, -way.z);
	} else if (_flinch <= 0) {
		now_going *= 1 - eased(14, step);
		limbs.walk *= 1 - eased(10, step);
	}
	velocity = {now_going.x, velocity.y, now_going.y};
}

void PlayerBody::recover(double step) {
	Vec3   at     = world_at();
	double bottom = ground(at.x, at.z), to = at.y;
	if (at.y < Terrain::WATER_Y - 60) return warp_to({at.x, bottom + 1.2, at.z});
	if (_ground_guard) {
		auto guard    = Locomotion::guard_step(at.y, bottom, on_floor(), _guard_sec, step);
		_guard_sec    = guard.held;
		_ground_guard = guard.keep;
		if (!guard.lift) return;
		to = guard.y;
	} else if (Footing::is_buried(at.y, bottom)) {
		to = bottom + Locomotion::GUARD_LIFT;
	} else {
		return;
	}
	world_at({at.x, to, at.z});
	velocity.y = 0;
	_last_at   = world_at();
}

void PlayerBody::turn_body(double step) {
	if (first_person && _face_lock <= 0) _body_yaw = cam_yaw();
	if (limbs.rig.body) limbs.rig.body->turn_y(blend_angle(limbs.rig.body->turn().y, _body_yaw, eased(TURN_SPEED, step)));
}

void PlayerBody::pose(double step, double falling) {
	if (!limbs.emoting()) attacks.swing_pose(step);  // during a gesture the swing stands still, and its blow doesn't land
	limbs.bearing = {ground_speed(), recoil(), riding, swimming, guarding, attacks.swinging()};
	if (limbs.emoting()) limbs.emote_pose();
	else limbs.walk_cycle(step);
	attacks.eat_pose(step);
	limbs.guard_pose(step);
	camera.step(step);
	feet(step, falling);
	if (facts.fallen) limbs.rig.lie(step);
	else if (is_rolling() && !swimming) limbs.roll_pose(Dodge::progress(now(), _dodge_at));
	else limbs.swim_pose(step);
}

// Steps, jumps and landings: what one hears and feels of them.
void PlayerBody::feet(double step, double falling) {
	if (wading || swimming) {
		_was_on_floor = on_floor();
		_fall_speed = _step_phase = 0;
		return;
	}
	if (!on_floor()) {
		_fall_speed = std::min(_fall_speed, falling);
		if (_was_on_floor && !_ground_guard) sound("jump", -8);
		_was_on_floor = false;
		_step_phase   = 0;
		return;
	}
	if (!_was_on_floor) {
		double hard = clamp(std::abs(_fall_speed) / 14, 0, 1);
		sound("land", -14 + 10 * hard);
		if (plunging) attacks.land(_air_peak - world_at().y);
		else camera.shake(0.06 + 0.12 * hard);
		_fall_speed = 0;
	}
	_was_on_floor = true;
	double fast   = ground_speed(), stride = running ? 2.1 : 1.7;  // m
	_step_phase   = fast < 0.5 ? 0 : _step_phase + step * fast;
	if (_step_phase < stride) return;
	_step_phase -= stride;
	sound(++_step_count % 2 ? "step2" : "step", -16);
}

void PlayerBody::act() {
	if (input_locked) return;
	if (build_mode) {
		bool right = _links.input.down(MouseButton::Right) && !_rmb_down;
		if (right || std::exchange(_links.controls.break_block, false)) build_remove();
		if (fresh(Action::Attack)) build_place();
		if (fresh(Action::Interact)) interact();
		return;
	}
	if (facts.typing) return;

	if (_skill_at >= 0 && attacks.ready() && !guarding) {
		bool late = !Juice::buffered(ms(std::exchange(_skill_at, -1)), ms(now()));
		if (!late) attacks.skill();
	}
	if (fresh(Action::Attack) && !riding) _attack_at = now();
	bool wanted = _links.input.held(Action::Attack) || Juice::buffered(ms(_attack_at), ms(now()));
	if (wanted && attacks.ready() && !guarding && !riding) {
		_attack_at = -1;
		attacks.can_plunge() ? attacks.plunge() : attacks.attack();
	}
	if (fresh(Action::Interact)) interact();
	if (fresh(Action::Use)) interact_empty();
}

void PlayerBody::tell_others() {
	Controls& controls = _links.controls;
	controls.locked    = input_locked;
	controls.building  = build_mode;
	controls.swimming  = swimming;
	controls.flying    = flying;
	controls.riding    = riding;
	controls.shield    = can_guard();

	Surroundings& seen = _links.surroundings;
	seen.here       = true;
	seen.at         = world_at();
	seen.facing     = limbs.rig.body ? limbs.rig.body->turn().y : _body_yaw;
	seen.camera_yaw = cam_yaw();
	seen.speed      = ground_speed();
	seen.act        = line_out ? Act::Fish : is_rolling() ? Act::Roll : attacks.act();
	seen.act_share  = is_rolling() ? Dodge::progress(now(), _dodge_at) : attacks.act_share();
}

void PlayerBody::update(double) {
	if (input_locked || facts.typing) _attack_at = _skill_at = -1;
	Vec2 look = std::exchange(_links.controls.look, Vec2{0, 0});
	if (!input_locked) camera.look(look);
}
