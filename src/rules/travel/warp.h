// Jumping to places where the player has been on foot: the village, hunting zones, dungeons and their own land. It tells
// which places are known, where one arrives, and why a jump is refused. The character keeps the list of known places.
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
	std::string dungeon;  // the id of its dungeon; empty for a zone without one
};

namespace Warp {

using Found = std::vector<std::string>;

inline constexpr double MONSTER_BLOCK = 12.0;  // m: with a monster nearer than this, the player can't jump
inline constexpr double ARRIVE_PAD    = 8.0;   // m outside of a site's edge at which one arrives
inline constexpr char   VILLAGE_ID[]   = "village";  // always found
inline constexpr char   VILLAGE_NAME[] = "시작의 마을";

bool is_found(const Found& found, const std::string& id);
bool discover(Found& found, const std::string& id);            // true when the place is new
bool in_range(Vec3 here, Vec3 origin, double radius);          // near enough to find the place

Vec3   arrival_point(Vec3 origin, double radius, Vec3 village);  // on the side that faces the village
Vec3   dungeon_arrival(Vec3 origin, const DungeonLayout& dungeon, double ground_y);  // outside its door
double face_yaw(Vec3 from, Vec3 to);                             // the direction from one place to the other

std::string blocked_reason(bool monster_near, bool jailed, bool dead);  // "" when the player may jump

// First the hunting zones, then the dungeons outside of them, which have no radius here: theirs follows from their layout.
std::vector<MonsterSite> sites(const GameData& data);

struct Destination {
	std::string id, name;
	bool        found = false, here = false;
	std::string land;  // "cx:cz" when it is a plot of the player's, else empty
};
std::vector<Destination> destinations(const std::vector<MonsterSite>& sites, const Found& found, const std::string& here = "");

std::string land_warp_id(const std::string& land);
std::string land_id_of(const std::string& warp_id);  // "" for any other destination
std::vector<Destination> land_destinations(std::vector<std::string> lands, const std::function<std::string(int cx, int cz)>& name,
                                           const std::string& here = "");

}  // namespace Warp
