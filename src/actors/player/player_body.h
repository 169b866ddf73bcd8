// The player's avatar: it walks, runs, jumps, flies, wades, swims, rides, guards, rolls, strikes and talks.
// It only announces what it does; the world decides what follows.
//
//	PlayerBody ─ Avatar (a human), Yaw ─ Pitch ─ Camera
//
// The body itself never turns: the avatar turns toward where it goes, the camera by itself. Its middle is 0.9 m above
// the soles. All times are counted in fixed steps, 60 in a real second, also in slow motion.
#pragma once
#include "actors/player/player_attacks.h"
#include "actors/player/player_camera.h"
#include "actors/player/player_limbs.h"
#include "core/signal.h"
#include "engine/input/input.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "rules/land/terrain.h"
#include "rules/movement/controls.h"

#include <functional>

// Facts from the rest of the game that the body needs. The world updates them before each step.
struct PlayerFacts {
	std::string weapon          = "none";  // shape in the right hand
	double      attack_interval = 0.45;    // s
	double      speed_bonus     = 0;       // share, of buffs
	double      juice           = 1;       // strength of shakes and kicks, 0..1
	bool        creative = false, jailed = false;
	bool        fallen   = false;          // no hit points left
	bool        typing   = false;          // a text field has the focus
	bool        pointer_captured = true;   // the mouse turns the view
};

struct PlayerLinks {
	Input&        input;
	Controls&     controls;
	Surroundings& surroundings;
	std::function<double(double x, double z)>                          ground;  // its height
	std::function<void(std::string_view name, double db, double pitch)> sound = [](auto, auto, auto) {};
	std::function<double(double x, double z)>                          water = [](double, double) { return Terrain::WATER_Y; };
};

class PlayerBody : public CharacterBody {
public:
	static constexpr double HEIGHT = 1.8, RADIUS = 0.4;            // m
	static constexpr double BASE_SPEED = 6, RUN_SPEED = 10, FLY_SPEED = 14;  // m/s
	static constexpr double TALK_RANGE = 4;                        // m

	PlayerBody(PlayerLinks links, std::unique_ptr<Node> avatar, const Vec3& at = Vec3{0});

	PlayerFacts facts;

	// Written by the world.
	bool input_locked = false;  // a window or the chat line is open, or the player is dead: no input reaches the body, everything else goes on
	bool ui_covering  = false;  // a whole screen is up: Escape belongs to it
	bool build_mode   = false;  // attack places, the right mouse button breaks, R, Tab and Z choose
	// What the signs promise of the interact key: to talk to this villager or, if null, something else. It keeps the promise
	// even if somebody else has come nearer since. Unset while no sign names the key.
	std::optional<Handle<Node>> promised;
	bool line_out     = false;  // the player is fishing: the talk key and the use key both pull in the line

	// As the last step left it.
	double speed = BASE_SPEED;  // m/s that it may reach now
	bool   flying = false, running = false, swimming = false, wading = false;
	bool   riding = false, guarding = false, plunging = false, first_person = false;

	void warp_to(const Vec3& to, std::optional<double> facing = {});  // the check for players who move too fast ignores this
	void set_first_person(bool on);
	void set_riding(bool on);
	void face_point(const Vec3& point, double seconds = 1.5);  // and keeps facing it while it walks
	void knockback(const Vec3& from, double power = 6);
	Node* listener() const;                                     // the villager at whom the player looks, or else one near by; null: nobody
	void interact();                                            // what was promised; else talk to the listener, or interact_empty
	void show_avatar(bool on);                                  // never in first person

	Vec3   soles() const { return world_at() - Vec3{0, HEIGHT / 2, 0}; }
	double cam_yaw() const { return camera.yaw(); }
	double body_yaw() const { return _body_yaw; }
	Vec3   facing_dir() const { return forward_minus_z(_body_yaw); }
	double ground_speed() const { return std::hypot(velocity.x, velocity.z); }
	double air_time() const { return _air_time; }
	bool   is_rolling() const;
	bool   is_invincible() const;

	// The shield.
	bool   can_guard() const { return limbs.shield; }
	bool   perfect_guard() const;                         // raised only just now
	bool   guards_against(const Vec3& attacker) const;
	void   guard_impact(bool perfect = false);
	double recoil() const { return _guard_hit / GUARD_HIT; }  // 1: just struck

	PlayerLimbs   limbs;
	PlayerCamera  camera{*this};
	PlayerAttacks attacks{*this};

	// What it announces.
	Signal<bool>  view_changed;         // true: first person
	Signal<Node*> hit_monster, hit_npc, hit_remote;
	Signal<Node*, double> hit_monster_extra;  // the same blow also hits this one, with this share of the damage
	Signal<bool>  attack_swung;         // true: at a monster
	Signal<Vec3>  shot;                 // where to
	Signal<double> plunge_landed;       // m fallen
	Signal<> used_skill, used_ultimate, used_potion, ate_food, drank_potion, cycled_skill, ping_sent, emote_sent;
	Signal<Node*> duel_requested;       // with whom; null: nobody near
	Signal<Node*> interacted;
	Signal<> interact_empty;            // also the use key
	Signal<bool> farm_acted;            // true: choose another seed; false: sow or harvest
	Signal<> build_toggled, build_place, build_remove, build_cycle, build_category, build_rotate;
	Signal<bool> guard_changed;
	Signal<std::string> ride_blocked;   // why it can't stay on the horse
	Signal<> dodged;
	Signal<> capture_toggled;           // Escape: the mouse gets a free pointer, or turns the camera again
	Signal<Vec3, Vec3, Colour> trail_pushed;  // tip and root of the blade, each step of a swing
	// Sent in each step for the check against cheating: m moved over the ground, s, the speed in m/s that is allowed, the
	// time, and whether this step doesn't count.
	Signal<double, double, double, double, bool> moved_on;

	// For its parts.
	double now() const { return double(scene() ? scene()->steps() : 0) / 60; }  // real s
	double ground(double x, double z) const { return _links.ground(x, z); }
	void   sound(std::string_view name, double db = 0, double pitch = 1) const { _links.sound(name, db, pitch); }

protected:
	void enter() override;
	void update(double seconds) override;
	void step(double seconds) override;

private:
	static constexpr double GUARD_HIT = 0.22;  // s of the shield's recoil

	PlayerLinks _links;

	double _elapsed   = 0;             // s of steps, slowed by slow motion
	double _body_yaw  = 0, _face_lock = 0;
	Vec3   _last_at{0};
	double _air_time  = 0, _air_peak = 0, _last_jump = -1;
	bool   _jumped    = false;         // jumped since it last stood on the floor: so it can't jump again in the moment of grace after a ledge
	double _fall_speed = 0, _step_phase = 0;
	int    _step_count = 0;
	bool   _was_on_floor = true, _was_locked = true, _rmb_down = false;
	double _flinch    = 0;
	bool   _ran_in    = false;         // the run key was already held when it went into the water: then it doesn't mean "dive"

	// Presses that came a little too early and still wait; in real seconds; -1: none.
	double _jump_at = -1, _attack_at = -1, _skill_at = -1;

	double _guard_time = 0, _guard_recharge = 0, _guard_hit = 0, _guard_down_at = -1;
	bool   _guard_was_down = false;
	double _dodge_wanted_at = -1, _dodge_at = -1;
	Vec3   _dodge_dir{0, 0, 1};

	bool   _ground_guard = false;      // after a warp, until the player stands: holds them above ground that isn't built yet
	double _guard_sec    = 0;          // for how long it has done so

	bool hear(const Event& event);     // player_commands.cpp

	// player_steps.cpp, in this order.
	bool fresh(Action action) const;
	void fall(double step);
	void jump();
	Vec2 wished_way();
	void choose_speed(const Vec2& wish);
	void guard_or_dodge(const Vec2& wish, double step);
	void start_dodge(const Vec2& wish);
	void guard(bool on);
	void in_water(double step);
	void run(const Vec2& wish, double step);
	void recover(double step);
	void turn_body(double step);
	void pose(double step, double falling);
	void feet(double step, double falling);
	void act();
	void tell_others();
};
