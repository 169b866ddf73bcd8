#include "rules/travel/warp.h"

#include <algorithm>

#include "core/text.h"
#include "rules/content/game_data.h"
#include "rules/home/realty.h"

namespace {

constexpr double           DISCOVER_PAD = 12.0;
constexpr double           DOOR_PAD     = 3.0;
constexpr std::string_view LAND_PREFIX  = "land:";

}  // namespace

bool Warp::is_found(const Found& found, const std::string& id) {
	return id == VILLAGE_ID || holds(found, id);
}

bool Warp::discover(Found& found, const std::string& id) {
	if (id.empty() || is_found(found, id)) return false;
	found.push_back(id);
	return true;
}

bool Warp::in_range(Vec3 here, Vec3 origin, double radius) { return flat_distance(here, origin) <= radius + DISCOVER_PAD; }

Vec3 Warp::arrival_point(Vec3 origin, double radius, Vec3 village) {
	double away = std::hypot(origin.x, origin.z);
	if (away <= 0.001) return origin + Vec3{0, 2, radius + ARRIVE_PAD};
	double share = (radius + ARRIVE_PAD) / away;
	return {origin.x - origin.x * share, village.y, origin.z - origin.z * share};
}

Vec3 Warp::dungeon_arrival(Vec3 origin, const DungeonLayout& dungeon, double ground_y) {
	Vec2 at = dungeon.entrance + step_of(dungeon.entrance_side) * DOOR_PAD;
	return {origin.x + at.x, ground_y, origin.z + at.y};
}

double Warp::face_yaw(Vec3 from, Vec3 to) {
	return flat_distance(from, to) < 0.001 ? 0 : std::atan2(from.x - to.x, from.z - to.z);
}

std::string Warp::blocked_reason(bool monster_near, bool jailed, bool dead) {
	if (dead) return "쓰러져 있을 땐 못 써";
	if (jailed) return "감옥에서는 못 써";
	if (monster_near) return "몬스터가 가까이 있어서 못 써 (멀어진 뒤에 다시 해 봐)";
	return "";
}

std::vector<MonsterSite> Warp::sites(const GameData& data) {
	std::vector<MonsterSite> sites;
	for (auto& zone : data.zones) sites.push_back({zone.id, zone.name, zone.origin, zone.radius, zone.dungeon});
	for (auto& dungeon : data.dungeons)
		if (!data.zones.has(dungeon.zone)) sites.push_back({"dungeon_" + dungeon.id, dungeon.name, {dungeon.x, 0, dungeon.z}, 0, dungeon.id});
	return sites;
}

std::vector<Warp::Destination> Warp::destinations(const std::vector<MonsterSite>& sites, const Found& found, const std::string& here) {
	std::vector<Destination> rows = {{VILLAGE_ID, VILLAGE_NAME, true, here == VILLAGE_ID, ""}};
	for (auto& site : sites)
		if (!site.id.empty())
			rows.push_back({site.id, site.name.empty() ? site.id : site.name, is_found(found, site.id), here == site.id, ""});
	return rows;
}

std::string Warp::land_warp_id(const std::string& land) { return std::string(LAND_PREFIX) + land; }

std::string Warp::land_id_of(const std::string& warp_id) {
	return warp_id.compare(0, LAND_PREFIX.size(), LAND_PREFIX) == 0 ? warp_id.substr(LAND_PREFIX.size()) : "";
}

std::vector<Warp::Destination> Warp::land_destinations(std::vector<std::string> lands,
                                                       const std::function<std::string(int cx, int cz)>& name,
                                                       const std::string& here) {
	auto ring = [](const std::string& id) { return WorldMap::ring(*Realty::chunk_of(id)); };
	std::erase_if(lands, [](auto& id) { return !Realty::chunk_of(id); });
	std::sort(lands.begin(), lands.end(), [&](auto& a, auto& b) { return std::pair(ring(a), a) < std::pair(ring(b), b); });

	std::vector<Destination> rows;
	for (auto& land : lands) {
		std::string id    = land_warp_id(land);
		Chunk       chunk = *Realty::chunk_of(land);
		rows.push_back({id, name(chunk.x, chunk.z), true, here == id, land});
	}
	return rows;
}
