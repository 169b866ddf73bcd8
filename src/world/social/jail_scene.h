// The cage in the sky, for whoever hits people, robs them or swears. game.jail.send(why) is all that others need.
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

	Signal<> closing;  // the door: whatever takes the player elsewhere ends now, before they are moved

	void tick(double dt);
	void strike(Node* somebody);  // whom one may not hit: a warning, then the cage
	void overlook(double seconds) { _overlooks = seconds; }  // blows of a duel that land beside it or come too late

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
