// The four buildings of the village that one can enter: their shape, their furniture, and the place of the villager who
// works there. In a building's own coordinates the door is in the wall at z = -depth/2.
#pragma once
#include <string>
#include <vector>

#include "core/geometry.h"

struct VillageBuilding {
	struct Obstacle {
		double x, z, r;
	};

	const char* id;
	const char* title;  // two lines on the sign
	const char* sub;
	Vec3        center;
	double      w, d, h;  // width and depth along its own x and z; height of the walls
	double      wall;     // thickness
	double      pod;      // m: the height of its floor
	double      door_w, door_h;
	bool        stone;    // stone walls; otherwise wooden planks
	const char* npc;
	Vec3        npc_spot;
	std::vector<Obstacle> obstacles;  // furniture

	double yaw() const;  // the front faces the plaza
	Vec3   to_world(Vec3 local) const;
	Vec3   door_spot() const { return {0, 0, -d / 2 - 2.4}; }  // in front of the door

	double clearance(Vec3 spot) const;                          // to the nearest wall or piece of furniture
	bool   path_clear(Vec3 to, double body_radius = 0.45) const; // straight from the door spot
};

namespace VillageBuildings {

inline constexpr Vec3 NOTICE_BOARD{-7.4, 0, 0};  // in the hall

const std::vector<VillageBuilding>& all();  // hall, shop, estate agency, smithy
const VillageBuilding&              hall();
const VillageBuilding*              of_npc(const std::string& npc);  // null: works outside

}  // namespace VillageBuildings
