#include "rules/land/village_buildings.h"

#include <algorithm>

namespace {

constexpr Vec3 PLAZA{0, 0, 6};

}  // namespace

const std::vector<VillageBuilding>& VillageBuildings::all() {
	static const std::vector<VillageBuilding> BUILDINGS = {
		{
			.id = "hall", .title = "마을 회관", .sub = "(간판 오타: 마을 회괸)",
			.center = {0, 0, -30}, .w = 18, .d = 12, .h = 6, .wall = 0.6, .pod = 0.6, .door_w = 4.0, .door_h = 4.4, .stone = true,
			.npc = "village_chief", .npc_spot = {0, 0, 2},
			.obstacles = {
				{-5.6, -3.2, 0.5}, {5.6, -3.2, 0.5}, {-5.6, 3.2, 0.5}, {5.6, 3.2, 0.5},  // pillars
				{-2, 4.6, 0.6}, {0, 4.6, 0.6}, {2, 4.6, 0.6},                            // stands
				{-7.4, 0, 0.7},                                                          // notice board
			},
		},
		{
			.id = "shop", .title = "상점", .sub = "(오늘도 정가 판매)",
			.center = {-26, 0, -14}, .w = 12, .d = 10, .h = 4.6, .wall = 0.5, .pod = 0.5, .door_w = 3.2, .door_h = 3.4, .stone = false,
			.npc = "potion_seller", .npc_spot = {2.6, 0, 2.4},
			.obstacles = {{-3, 1.2, 0.7}, {-1.6, 1.2, 0.7}, {-0.2, 1.2, 0.7}, {-4.2, 3.9, 0.6}},  // counter, shelf
		},
		{
			.id = "realty", .title = "부동산", .sub = "(복비는 정찰제)",
			.center = {-21, 0, 15}, .w = 9, .d = 7, .h = 4.4, .wall = 0.5, .pod = 0.5, .door_w = 2.8, .door_h = 3.4, .stone = false,
			.npc = "realtor", .npc_spot = {1.4, 0, 1.6},
			.obstacles = {{-2.1, 0.6, 0.7}, {-0.6, 0.6, 0.7}, {-2.8, 2.2, 0.6}},  // desks, cabinet
		},
		{
			.id = "smithy", .title = "대장간", .sub = "(뜨거우니 만지지 마시오)",
			.center = {26, 0, -14}, .w = 12, .d = 10, .h = 4.6, .wall = 0.5, .pod = 0.5, .door_w = 3.2, .door_h = 3.4, .stone = true,
			.npc = "blacksmith", .npc_spot = {-2, 0, 2.4},
			.obstacles = {{0.4, 1.0, 0.9}, {3.4, 3.2, 1.3}, {-4, 3.6, 0.7}},  // anvil, forge, barrel
		},
	};
	return BUILDINGS;
}

const VillageBuilding& VillageBuildings::hall() { return all()[0]; }

const VillageBuilding* VillageBuildings::of_npc(const std::string& npc) {
	for (auto& building : all())
		if (npc == building.npc) return &building;
	return nullptr;
}

double VillageBuilding::yaw() const {
	Vec3 toward = PLAZA - center;
	return std::hypot(toward.x, toward.z) < 0.001 ? 0 : std::atan2(-toward.x, -toward.z);
}

Vec3 VillageBuilding::to_world(Vec3 local) const {
	double c = std::cos(yaw()), s = std::sin(yaw());
	return center + Vec3{local.x * c + local.z * s, local.y, local.z * c - local.x * s};
}

double VillageBuilding::clearance(Vec3 spot) const {
	double room = std::min(w / 2 - wall - std::abs(spot.x), d / 2 - wall - std::abs(spot.z));
	for (auto& thing : obstacles) room = std::min(room, std::hypot(spot.x - thing.x, spot.z - thing.z) - thing.r);
	return room;
}

bool VillageBuilding::path_clear(Vec3 to, double body_radius) const {
	Vec3 from  = door_spot();
	int  steps = int(std::ceil(glm::length(to - from) / 0.25)) + 1;
	for (int i = 0; i <= steps; i++) {
		Vec3 p        = from + (to - from) * (double(i) / steps);
		bool in_front = p.z < -d / 2 + wall + body_radius;  // until here only the door frame can be in the way
		if (in_front ? std::abs(p.x) > door_w / 2 - body_radius : clearance(p) < body_radius + 0.05) return false;
	}
	return true;
}
