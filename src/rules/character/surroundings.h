// Facts that only the 3D scene knows, for code that only reads them: maps, the display, the other players. The player's
// body writes its part after each step, the world writes the rest.
#pragma once
#include "core/geometry.h"

#include <optional>
#include <string>
#include <vector>

// What a body is doing. Players tell each other these numbers: add new ones only at the end.
enum class Act { None, Swing, Skill, Ultimate, Eat, Guard, Fish, Ride, Roll };

struct Surroundings {
	bool   here = false;      // the player has a body in the world
	Vec3   at{0};             // its middle
	double facing     = 0;    // radians; looks along (-sin, -cos)
	double camera_yaw = 0;
	double speed      = 0;    // m/s over the ground
	Act    act        = Act::None;
	double act_share  = 0;    // how much of the action is done, 0..1

	// A hall high above the land (the tower's), which is on no map.
	struct Hall {
		std::string name;      // "타워 37층"
		Vec2        middle{0};
		double      half = 0;  // m, of a side
	};
	std::optional<Hall> hall;  // in which one is

	std::string warp_point;        // the place to jump to at which the player stands, "" for none
	std::string no_warp;           // why the player can't jump now, "" when they can
	std::string block;             // the block that the player is about to place, "나무판 (벽·바닥)"; "" while they aren't building
	std::string company;           // the line about the other players, "" alone
	int         streak      = 0;   // monsters killed shortly after each other
	double      streak_left = 0;   // how much time is left for the next one to count, 0..1

	struct Dot {
		enum Kind { Villager, Monster, Friend } kind;  // friends are listed at any distance, the others only near by
		Vec3 at;
	};
	std::vector<Dot> dots;

	// Another player in this room; the list begins with the nearest, but keeps its order while a window is open.
	struct Friend {
		int         id = 0;
		std::string name, own_name, guild;  // name: as this game shows it; own_name: as their character is called
		double      away  = 0;              // m
		int64_t     level = 1, gold = 0, kills = 0, achievements = 0;
	};
	std::vector<Friend> friends;
};
