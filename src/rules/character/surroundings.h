// Who stands where, for those who only watch: maps, HUD, the other players.
// The player's body writes itself after each step, the world adds the others.
#pragma once
#include "core/geometry.h"

#include <vector>

// What a body is busy with, by the number that travels between players.
enum class Act { None, Swing, Skill, Ultimate, Eat, Guard, Fish, Ride };

struct Surroundings {
	bool   here = false;      // the player has a body in the world
	Vec3   at{0};             // its middle
	double facing     = 0;    // radians; looks along (-sin, -cos)
	double camera_yaw = 0;
	double speed      = 0;    // m/s over the ground
	Act    act        = Act::None;
	double act_share  = 0;    // 0..1 of it done

	struct Dot {
		enum Kind { Villager, Monster } kind;
		Vec3 at;
	};
	std::vector<Dot> dots;
};
