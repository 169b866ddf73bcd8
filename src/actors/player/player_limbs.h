// How a player's body is held while walking, riding, guarding, swimming and gesturing. Other players' bodies use it, too.
#pragma once
#include "actors/player/human_rig.h"

class PlayerLimbs {
public:
	PlayerLimbs(Node& body, std::unique_ptr<Node> avatar);  // attaches the avatar to the body; null: there is nothing to see

	HumanRig rig;

	// What the body is doing. Set this before each step's poses are made.
	struct Bearing {
		double speed  = 0;  // m/s over the ground
		double recoil = 0;  // of the shield; 1: just struck
		bool   riding = false, swimming = false, guarding = false, swinging = false;
	} bearing;

	// What the hands hold decides how the arms swing. Call this with both keys whenever the avatar gets other things into
	// its hands.
	void hold(std::string_view right, std::string_view left);
	bool two_handed = false;  // a greatsword with nothing in the other hand
	bool shield     = false;  // in the left hand: one may guard
	bool left_empty = true;

	static constexpr const char* SOLID = "hides_foe";  // the group of what the player holds: no monster shows through it

	void set_emote(int number, double progress);  // number -1 ends it
	bool emoting() const { return _emote >= 0; }
	int  emote() const { return _emote; }
	void ride(bool on);       // up on the horse or down, at once

	void emote_pose();
	void walk_cycle(double step);
	void guard_pose(double step);
	void roll_pose(double share);  // 0..1 of a roll: once over, tucked in
	void swim_pose(double step);   // must come last; out of the water it straightens the body

	double walk = 0, swim = 0;  // phases, rad
	double stroke = 0;          // -1 diving, 1 rising

private:
	int    _emote = -1;
	double _emote_share = 0;
};
