// A hostile creature. Monsters of zones, dungeons and the tower, bosses, monsters that a summoner has called, and the bot
// of a duel are all of this class: they differ only in their record and in what their maker sets. It strolls, notices,
// hunts, backs off, winds up and strikes, walks home, dies and comes back. It only announces what it does; the world
// (world/combat) decides what follows.
//
//	MonsterBody ─ Pivot (at its soles) ─ the model
//	            └ Name, Bar, Bang …
//
// It stands at the middle of its capsule and looks along +z.
#pragma once
#include "actors/monsters/monster_view.h"
#include "core/signal.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "rules/content/records.h"
#include "rules/monsters/mob_ai.h"
#include "rules/monsters/poise.h"

#include <functional>

// What all monsters of a world share. The world keeps it up to date, and outlives the monsters.
struct MonsterLinks {
	Models& models;
	std::function<double(double x, double z)> ground = [](double, double) { return 0.0; };  // the height of the ground
	std::function<bool(double x, double z)>   water  = [](double, double) { return false; };
	std::function<void(const Vec3& at, std::string_view name, double db, double pitch)> sound = [](auto&, auto, auto, auto) {};
	double juice       = 1;      // strength of flashes and squashes, 0..1
	bool   light       = false;  // lightest graphics: poses at half the rate
	bool   flat_shadow = false;  // a dark spot instead of a real shadow
};

// The ground that it stays on, a circle or a hall; heights don't count.
struct Leash {
	Vec3   centre{0};
	double radius = 0;  // m; 0: it may go everywhere
	Vec2   sides{0};    // m from the middle along x and z: a hall, whose corners are no farther off than its radius

	static Leash hall(const Vec3& centre, const Vec2& sides) { return {centre, glm::length(sides), sides}; }

	double beyond(const Vec3& place) const;   // m outside, below 0 inside
	Vec3   clamped(const Vec3& place) const;  // the nearest place inside
};

class MonsterBody : public CharacterBody {
public:
	static constexpr double CHASE_RANGE  = 14;  // m at which it notices and hunts somebody
	static constexpr double RESPAWN      = 6;  // s
	static constexpr double STRIKE_REACH = 3;  // m

	// `ground`: the place where its feet stand, in the world. If that is outside its leash, it stands at the nearest place
	// inside. It is asleep until sleep(false).
	MonsterBody(const MonsterLinks& links, const Monster& record, const Vec3& ground, const Leash& leash = {}, std::string key = "");

	// -- set by its maker, right after it was made
	enum Belongs : uint8_t { ToZone, ToDungeon, ToBossRoom, ToTower, ToSummoner, ToDuel };

	Monster     data;                   // its record; the workshop may change it while it lives
	std::string key;                    // "field#3", the same for all players; "": known here alone
	std::string zone;                   // id of the zone or site to which it belongs
	Belongs     belongs = ToZone;
	Leash       leash;
	double      respawn = RESPAWN;      // s from its death until it comes back; 0: never
	bool        roams   = false;        // comes back at another place each time
	bool        strikes_soon = true;    // it winds up, and is among the next to strike
	bool        on_land = true;         // false: it stands on a floor of its own instead of the land, as in the tower
	int         slot    = 0;            // counts all monsters; spreads their thinking, and their places round a target
	std::vector<Handle<Node>> targets;  // players whom it may hunt
	void change_into(const Monster& record);  // its record was edited while it lives; its looks change when it is born again
	void wear(std::unique_ptr<Node> model) { _view.wear(std::move(model)); }  // shows another model: the fighter of a villager looks like the villager
	void tag(const MonsterView::Tag& tag) { _view.tag(tag); }
	void make_rare();                   // three times the hit points, larger, glittering

	// -- what it announces, from inside the blow or the strike. Handlers may take it out of the world: remove_later().
	Signal<MonsterBody&> died;
	Signal<MonsterBody&> hit_player;    // it has struck somebody: `victim`; charging() tells whether by running into them
	Signal<MonsterBody&> staggered;
	Signal<MonsterBody&, std::string, Vec3> summon_requested;  // which monster, on which ground

	// -- how it is
	int64_t hp = 1, hp_max = 1;
	double  speed = 3;                  // m/s when it walks; when it hunts, its record decides
	Poise   poise;
	Handle<Node> victim;                // of the last strike
	std::vector<Handle<MonsterBody>> minions;

	bool   dead() const { return _dead; }  // from the last blow until it comes back. Meanwhile it is in none of the scene's groups
	bool   rare() const { return _rare; }
	bool   winding_up() const { return _tell > 0; }
	bool   threatens() const { return _tell > 0 || _charging || _bolt_at || lunges_at(); }  // from the wind-up until its blow has landed or missed
	bool   asleep() const { return _asleep; }
	double flash() const { return _view.flash(); }
	bool   charging() const { return _charging; }
	bool   reeling() const { return poise.staggered(); }
	bool   hunting() const { return _seen && !_dead; }
	double hp_ratio() const { return hp_max <= 0 ? 0 : clamp(double(hp) / double(hp_max), 0, 1); }
	Vec3   facing() const { return {std::sin(turn().y), 0, std::cos(turn().y)}; }
	Vec3   soles() const { return world_at() - Vec3{0, height / 2, 0}; }
	Vec3   crown() const { return world_at() + Vec3{0, _view.over_name(), 0}; }  // the place above it where shouts and words appear
	Vec3   wound(const Vec3& from) const;  // where a blow from that side hits its body
	Vec3   edge(const Vec3& from) const;   // where the blade leaves it again, seen from there: sparks that fly up here don't hide it
	Vec3   tag_at() const { return world_at() + Vec3{0, _view.tag_height(), 0}; }

	// -- what others do to it
	bool take_damage(int64_t amount, double poise_hit = 0);  // true when this killed it
	void knockback(const Vec3& from, double damage, double mult = 1, double up = 0);
	void sleep(bool on);                                     // far away it neither moves nor thinks
	void refresh();                                          // after hp or hp_max were written

	// -- when another player's game runs this monster, and this is a copy: it doesn't think, goes where it is told, and
	// dies and comes back only when told to
	void follow_host(bool on);
	bool follows_host() const { return _remote; }
	void net_apply(const Vec3& at, double yaw, int64_t now_hp, int64_t top_hp);
	void net_die();      // falls like any other
	void net_vanish();   // disappears at once, until its host tells of it again
	void flinch();       // was struck here; its hit points change when its host tells them

	struct Intent {      // what it winds up for
		double            left = 0;  // s, 0: nothing
		MonsterView::Tell kind = MonsterView::Tell::Strike;
		Node*             whom = nullptr;
	};
	Intent intent() const { return {_tell, _tell_kind, _swing_at.get()}; }
	void   net_intend(const Intent& intent);

	int64_t last_word = 0;  // the number of the last message about it
	double  untold    = 0;  // s since

	// -- true while it fights a guest who is far away, and nobody can see it in this game: it has no poses, thinks less
	// often, and walks on the land's height alone, because no ground is built there
	bool afar = false;

	static Vec3   knock(const Vec3& at, const Vec3& from, double damage, double mult = 1, double up = 0);  // m/s
	static bool   reaches(const Vec3& from, const Vec3& to);  // a strike
	static double base_speed(int difficulty);                 // m/s
	static double chase_speed(int difficulty, double distance);

protected:
	void enter() override;
	void update(double seconds) override;
	void step(double seconds) override;

private:
	using Tell = MonsterView::Tell;
	static constexpr double LUNGE = 0.45;  // s from the end of the wind-up until it can do something else

	const MonsterLinks& _links;
	MonsterView         _view;

	void sound(std::string_view name, double db, double pitch) const { _links.sound(world_at(), name, db, pitch); }

	// The mind.
	Handle<Node> _target;
	Vec3         _home;                     // where it was born
	std::string  _wander_key;
	int          _wander_step = 0;
	Vec2         _wander_to{0};
	double       _wander_wait = 0;          // s
	bool         _seen = false, _surprised = false, _returning = false, _settled = false;
	double       _notice = 0, _ground_check = 0;
	double       _nearest = 1e9, _stuck = 0;  // m that it was away from its goal at best, and s since it got any nearer
	double       _blocked = 0, _aside = 0;    // s that it has been pushing against an obstacle; s that it will still walk round it
	int          _side = 1, _detours = 0;     // on which side it walks round it; how many detours it has made in a row
	bool         _came_round = false;         // it has reached its place beside the target
	double       _kept_off = 0;               // s that it has tried to reach its target in vain

	// What it does.
	double       _attack_wait = 0, _charge_wait = 0, _summon_wait = 0, _rest = 0;  // s
	double       _tell = 0, _tell_length = 0.5, _lunge = 0;                        // s left
	Tell         _tell_kind = Tell::Strike;
	Handle<Node> _swing_at;
	bool         _charging = false;
	Vec3         _charge_dir{0, 0, 1}, _knock{0};
	double       _charge_run = 0;
	bool         _sight = true;
	double       _sight_wait = 0;
	MeshNode*    _bolt = nullptr;             // its shot; there is one, which is used again
	Handle<Node> _bolt_at;
	double       _bolt_life = 0;

	bool         _dead = false, _dying = false, _asleep = true, _rare = false;
	double       _dead_for = 0, _back_in = 0;
	int          _lives = 0;

	// As a copy.
	bool         _remote = false, _told = false;
	Vec3         _net_at{0};
	double       _net_yaw = 0, _flinched = 0;

	void follow(double step);
	void drop_out();
	void tread(double step);

	void reel();
	void die();
	void come_back(const Vec3& at);
	Vec3 next_birthplace() const;
	void settle();
	bool clear_of_rocks(const Vec3& at) const;
	void stop_fighting();
	void wake_or_rest();                       // asks the scene only for those calls that it needs now

	// monster_mind.cpp
	Node* choose_target() const;
	double strikes_from(const Vec3& way) const;  // m
	void think(double step);
	void notice(double distance);
	void act(const Vec3& way, double distance, double step);
	void go_home(double step);
	void strike_out(const Vec3& way, double distance);
	void chase(const Vec3& way, double distance, double step);
	void recover(double step);
	void fight_here(const Vec3& way, double distance);
	void wind_up(Tell kind, double db, double pitch);
	void wander(double step);
	void next_waypoint();
	void stand();
	void face(const Vec3& way);
	bool walk(const Vec3& way, double speed);
	Vec3 aside(const Vec3& way) const;
	bool gets_nowhere(double left, double step);  // true when it hasn't come nearer to its goal for 2 s
	std::vector<Vec2> near_siblings() const;
	int  live_minions();

	// monster_strikes.cpp
	bool shoots() const;
	bool lunges_at() const { return _lunge > 0 && _swing_at; }  // the wind-up is over, and the blow hasn't arrived yet
	void show(double step);
	void announce(MonsterView::Motion& motion) const;
	void lunge(double step);
	void land_strike(Node& aimed);
	void load_bolt(double share);
	void launch_bolt(Node& aimed);
	void hide_bolt();
	void fly(double step);
	bool free_line();
	bool strikes_through(const Node& target) const;
	bool sees_target(const Node* target) const;
	bool clear_path(const Vec3& from, const Vec3& to, const Node& target) const;
	void charge(double step);
	void call_for_help();
};
