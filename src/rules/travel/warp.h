// Jumping to places one has already walked to: the village, monster sites and one's own land. What is found, where
// one arrives, and why it may be refused. The found sites are a list of ids that the character keeps.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/geometry.h"
#include "rules/dungeon/dungeon_layout.h"

class GameData;

// A hunting zone, or a dungeon that stands outside of them.
struct MonsterSite {
	std::string id;  // warp id: the zone's, or "dungeon_" and the dungeon's
	std::string name;
	Vec3        origin{0, 0, 0};
	double      radius = 0;
	std::string dungeon;  // its id; empty for a plain zone
};

namespace Warp {

using Found = std::vector<std::string>;

inline constexpr double MONSTER_BLOCK = 12.0;  // a monster nearer than this holds one back
inline constexpr double ARRIVE_PAD    = 8.0;   // one arrives this far outside a site's rim
inline constexpr char   VILLAGE_ID[]   = "village";  // always found
inline constexpr char   VILLAGE_NAME[] = "시작의 마을";

bool is_found(const Found& found, const std::string& id);
bool discover(Found& found, const std::string& id);            // true when it is new
bool in_range(Vec3 here, Vec3 origin, double radius);          // near enough to find it

Vec3   arrival_point(Vec3 origin, double radius, Vec3 village);  // on the side that faces the village
Vec3   dungeon_arrival(Vec3 origin, const DungeonLayout& dungeon, double ground_y);  // outside its door
double face_yaw(Vec3 from, Vec3 to);                             // that looks from one to the other

std::string blocked_reason(bool monster_near, bool jailed, bool dead);  // "" when one may go

// Zones, then dungeons that stand outside of them; those lack their radius, which follows from their layout.
std::vector<MonsterSite> sites(const GameData& data);

struct Destination {
	std::string id, name;
	bool        found = false, here = false;
	std::string land;  // "cx:cz" of one's own land, else empty
};
std::vector<Destination> destinations(const std::vector<MonsterSite>& sites, const Found& found, const std::string& here = "");

std::string land_warp_id(const std::string& land);
std::string land_id_of(const std::string& warp_id);  // "" for any other destination
std::vector<Destination> land_destinations(std::vector<std::string> lands, const std::function<std::string(int cx, int cz)>& name,
                                           const std::string& here = "");

}  // namespace Warp
