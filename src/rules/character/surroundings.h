// What only the scene knows, for those who only watch: maps, HUD, the other players.
// The player's body writes itself after each step, the world adds the rest.
#pragma once
#include "core/geometry.h"

#include <optional>
#include <string>
#include <vector>

// What a body is busy with, by the number that travels between players.
enum class Act { None, Swing, Skill, Ultimate, Eat, Guard, Fish, Ride, Roll };

struct Surroundings {
	bool   here = false;      // the player has a body in the world
	Vec3   at{0};             // its middle
	double facing     = 0;    // radians; looks along (-sin, -cos)
	double camera_yaw = 0;
	double speed      = 0;    // m/s over the ground
	Act    act        = Act::None;
	double act_share  = 0;    // 0..1 of it done

	// A hall high above the land, which no map knows.
	struct Hall {
		std::string name;      // "타워 37층"
		Vec2        middle{0};
		double      half = 0;  // m, of a side
	};
	std::optional<Hall> hall;  // in which one is

	std::string warp_point;        // at which one stands, "" for none
	std::string no_warp;           // why one can't jump now, "" when one can
	std::string block;             // "나무판 (벽·바닥)" that one builds with, "" when one doesn't
	std::string company;           // the line about the other players, "" alone
	int         streak      = 0;   // monsters slain one soon after the other
	double      streak_left = 0;   // 0..1 of the time in which the next one counts

	struct Dot {
		enum Kind { Villager, Monster, Friend } kind;  // friends also from afar
		Vec3 at;
	};
	std::vector<Dot> dots;

	// Who else plays in this room, the nearest first.
	struct Friend {
		int         id = 0;
		std::string name, own_name, guild;  // shown here; what their character is called
		double      away  = 0;              // m
		int64_t     level = 1, gold = 0, kills = 0, achievements = 0;
	};
	std::vector<Friend> friends;
};
