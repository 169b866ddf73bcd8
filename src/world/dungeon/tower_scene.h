// A climb up the tower: an arena in the sky, one floor after the other, until the player leaves, dies, goes to jail or
// reaches the top. The rules of each floor are in Tower; how far the player has come is in the character's flags.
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

	int  floor() const;  // 0: nobody is climbing
	int  monsters_left() const { return _alive; }

private:
	struct Coming {
		std::string id;
		Vec3        at;
	};
	struct Place {
		int          number = -1;  // which place of TowerPlaces, from 0; -1: none
		Handle<Node> node;
		std::deque<std::function<void()>> steps;  // that are left until it stands

		void go_on();
	};

	Stage&            _stage;
	Handle<Node>      _arena, _monsters;
	Handle<LabelNode> _sign;
	Place             _here, _next_place;
	std::vector<Coming> _coming;  // monsters that are still to be made
	int               _alive = 0;
	double            _wait  = 0;  // s until the next floor begins; 0 while this one isn't cleared
	int               _next  = 0;  // the floor that comes then; 0: this was the top
	int               _lit   = 0;  // how many of the ten lights have been shown on the top floor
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
	Vec3 end();        // removes the arena and ends the climb; returns the place where it began
	void take_down();  // removes the arena from the scene
	void tell();
};
