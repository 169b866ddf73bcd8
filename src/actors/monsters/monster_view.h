// How a monster looks: its model with pose, flash and squash, the signs of what it is about to do, and what floats
// above it: name, bar, "!".
#pragma once
#include "actors/monsters/pose_driver.h"
#include "engine/scene/things.h"
#include "models/models.h"

struct Monster;
struct Poise;

// The size of a monster's capsule, in m. It follows from the kind, and decides what stops the monster, and how high its name
// and its bar are. A boss looks larger, but has the capsule of its kind.
struct MonsterSize {
	double height = 1.4, radius = 0.5;
};
MonsterSize monster_size(std::string_view id);

class MonsterView {
public:
	enum class Tell : uint8_t { Strike, Shot, Charge, Call };  // what a wind-up leads to
	struct Motion {
		double speed   = 0;   // m/s over the ground
		Tell   tell    = Tell::Strike;
		double winding = -1;  // 0..1 of the wind-up, -1: none
		double reach   = 3;   // m that the strike will reach
		double rises   = 0;   // how steeply the ground before it rises
		bool   soon    = true;  // it is among the next to strike; otherwise its warning is faint
		bool   warns   = false; // its blow is on the way
		double lunge   = -1;  // 0..1, -1: none
		bool   reeling = false, startled = false;
	};

	struct Tag {  // its name, bar and numbers
		enum Words : uint8_t { Usual, Foe, None } words = Usual;  // None: only a thin bar; the foe's name is seen from as far away as its bar
		double size = 1, lift = 0;                                // × the usual; m
		bool   operator==(const Tag&) const = default;
	};

	MonsterView(Node& body, const MonsterSize& size) : _body(body), _size(size) {}

	void build(Models& models, const Monster& record, const std::string& key, bool flat_shadow, double phase);

	void wear(std::unique_ptr<Node> model);  // shows this model instead of its own
	void name(const Monster& record);
	void move(const Motion& motion, double step, double now, bool light);  // each step; `now`: real s
	void tick(double seconds);                                             // each frame

	void health(int64_t hp, int64_t most, const Poise& poise);  // the health bar, which is hidden while nothing is missing
	void struck(double juice);                                  // flash and squash; 0: neither
	double flash() const;                                       // 1 at the moment of a blow, when it is all white, .. 0
	void tag(const Tag& tag);
	void notice(double scale);                                  // size of the "!"; 0 hides it
	void say(const std::string& words, double seconds, double pixel = 0.005);
	void fall(double since);                                    // falls over and disappears; s since its death
	void stand_up();                                            // back to life, up from the ground
	void glitter();                                             // larger and shining, for good

	static constexpr double FOE_TAG = 1.3;                      // m from the foe's bar to the top of the danger mark over its name, at size 1
	double tag_height() const { return _bar_y; }                // m from the middle of the body, without its lift
	double over_name() const;                                   // where words and shouts begin
	static int    tag_row(std::string_view key);     // neighbours write on different lines
	static double tag_offset(std::string_view key);  // m

private:
	struct Coat {
		MaterialRef material;  // a copy of the material, whose colour can change
		Colour      albedo, emission;
		double      glow;
	};

	Node&       _body;
	MonsterSize _size;
	Node*       _pivot = nullptr;  // at the soles; turned by 180°, because models look along -z and monsters along +z
	PoseDriver  _pose;
	int         _gait_kind = 0;    // of a body without joints
	std::vector<Coat> _coats;      // made when the monster changes its colour for the first time
	LabelNode  *_name = nullptr, *_health = nullptr, *_bang = nullptr, *_words = nullptr;
	MeshNode   *_bar = nullptr, *_sign = nullptr, *_mark = nullptr;  // _sign, _mark: the warnings on the ground and over its head
	double      _bar_y = 0, _row = 0, _scale = 1;  // _row: how much higher its tag is than those of others as tall
	Tag         _tag;
	bool        _hurt = false;
	double      _gait = 0, _phase = 0;
	bool        _half = false, _tinted = false, _down = false;
	double      _flash = 0, _squash = 0, _juice = 0;  // flash and squash: s that are left; juice: how strong they are
	double      _rising = 0;                              // s until it has grown out of the ground
	double      _full = 1, _lag = 1;                      // shares of the bar
	double      _clear = 1;                               // of the sign
	double      _words_left = 0, _words_time = 1;

	void   put_on(std::unique_ptr<Node> model);
	double top() const;  // m above the soles
	void tint(const Colour& to, double share, double glow = 0);
	void wear_own_coats();
	void lean(const Motion& motion, double step, double now);
	void pose(const Motion& motion, double step, double now);
	void show_sign(const Motion& motion);
	void show_mark(const Motion& motion);
	void show_bar();
	void show_tag();
	double risen() const;  // share of its height
};
