// A climb up the tower: an arena in the sky, floor after floor, until one leaves, falls, goes to jail or stands on the top.
// What a floor holds and pays is Tower's business; how far one has come stands in the character's flags.
#pragma once
#include "core/geometry.h"
#include "core/result.h"
#include "core/signal.h"
#include "world/dungeon/tower_places.h"

#include <string>
#include <vector>

class JailScene;
class LabelNode;
class MonsterBody;
class Node;
struct Stage;

class TowerScene : public Tracked {
public:
	static constexpr Vec3 AT{-220, 140, -40};  // the middle of the arena's floor

	TowerScene(Stage& stage, JailScene& jail);

	Result may_enter() const;
	void start();
	void leave();
	void tick(double dt);

	int  floor() const;  // 0: nobody climbs
	int  monsters_left() const { return _alive; }

private:
	struct Coming {
		std::string id;
		Vec3        at;
	};
	struct Place {
		int          number = -1;  // of TowerPlaces
		Handle<Node> node;
		std::deque<std::function<void()>> steps;  // that are left until it stands

		void go_on();
	};

	Stage&            _stage;
	Handle<Node>      _arena, _monsters;
	Handle<LabelNode> _sign;
	Place             _here, _next_place;
	std::vector<Coming> _coming;  // who isn't there yet
	int               _alive = 0;
	double            _wait  = 0;  // s until the next floor; 0: this one isn't cleared
	int               _next  = 0;  // 0: that was the top
	int               _lit   = 0;  // lights that shone there, of ten
	bool              _asking = false;  // whether to leave now

	void enter(int floor);
	void build();
	void prepare(int place);
	void move_in(int place);
	void people(int floor);
	void bring_next();
	void announce(const MonsterBody& boss);
	void count(MonsterBody& dead);
	void clear();
	void celebrate();
	void go_up();
	void abort(const std::string& why);
	void resume();
	Vec3 end();        // takes all down and forgets the climb; where it began
	void take_down();  // only what stands in the scene
	void tell();
};
