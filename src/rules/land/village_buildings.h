// The four buildings of the village that one can enter: how they are cut, where their furniture stands and where
// the villager who works there. In a building's own coordinates the door is in the wall at z = -depth/2.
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
	double      w, d, h;  // along its own x and z; wall height
	double      wall;     // thickness
	double      pod;      // the floor lies this high
	double      door_w, door_h;
	bool        stone;    // else wooden planks
	const char* npc;
	Vec3        npc_spot;
	std::vector<Obstacle> obstacles;  // furniture

	double yaw() const;  // the front faces the plaza
	Vec3   to_world(Vec3 local) const;
	Vec3   door_spot() const { return {0, 0, -d / 2 - 2.4}; }  // where one stands before entering

	double clearance(Vec3 spot) const;                          // to the nearest wall or piece of furniture
	bool   path_clear(Vec3 to, double body_radius = 0.45) const; // straight from the door spot
};

namespace VillageBuildings {

inline constexpr Vec3 NOTICE_BOARD{-7.4, 0, 0};  // in the hall

const std::vector<VillageBuilding>& all();  // hall, shop, estate agency, smithy
const VillageBuilding&              hall();
const VillageBuilding*              of_npc(const std::string& npc);  // null: works outside

}  // namespace VillageBuildings
