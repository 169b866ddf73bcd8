// The cage in the sky for players who hit people, rob them or swear. Other code only calls game.jail.send(why).
#pragma once
#include "core/geometry.h"
#include "core/signal.h"

class Node;
class Practice;
struct Stage;

class JailScene : public Tracked {
public:
	static constexpr Vec3   AT{0, 70, -40};  // the middle of its floor
	static constexpr double HALF = 5, HIGH = 6;  // m

	JailScene(Stage& stage, Practice& practice);

	Signal<> closing;  // the player is about to be moved into the cage: rides, climbs and duels must end now

	void tick(double dt);
	void strike(Node* somebody);  // call it when the player has hit somebody whom one must not hit: first they are warned, then jailed
	void overlook() { _overlooks = 3; }  // for so many seconds blows at people don't count: after a duel, for which they were meant, and while a warning is being read

private:
	Stage&       _stage;
	Practice&    _practice;
	Handle<Node> _cage;
	Vec3         _last{0};
	double       _overlooks = 0;  // s

	void lock_up(const std::string& why);
	void let_go();
	void build();
};
