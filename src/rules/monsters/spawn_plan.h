// How many monsters a hunting zone has, in which packs and where; where a slain one comes back; which ones glitter today;
// which ones are awake. All of it follows from the zone's id and some counters, so it is the same on every device. Places
// are x and z in metres.
#pragma once
#include "core/geometry.h"

#include <optional>
#include <string>
#include <vector>

namespace SpawnPlan {

inline constexpr double ENTRANCE_SAFE = 18;  // m around the entrance in which no pack stands
inline constexpr double AWAKE_RANGE   = 70;  // m from the player; farther away they sleep
inline constexpr int    AWAKE_MAX     = 28;  // at once
inline constexpr double RARE_CHANCE   = 0.05;

int target_count(double radius, int species, bool light, int want = 0);  // `want`: the zone's own number, 0 for none
inline int budget(bool light) { return light ? 64 : 96; }                // in the whole world

// A pack has at most four monsters, all of one species. Pack i takes number i of the zone's species, starting again after
// the last one.
std::vector<int>  pack_sizes(const std::string& zone, int count, int species);
Vec2              entrance(const Vec3& origin, double radius, double pad);  // from the zone's middle
// The places of the packs, relative to the zone's middle. `gate`: the entrance, round which `safe` metres stay free. The
// first pack, which is the mildest, stands nearest to it.
std::vector<Vec2> pack_spots(const std::string& zone, double radius, int packs, std::optional<Vec2> gate = {}, double safe = ENTRANCE_SAFE);
// Relative to the pack's place; member 0 is the leader and stands right there.
Vec2              member_offset(const std::string& zone, int pack, int member, int size);

// Where a slain monster comes back, in the world: inside the zone, not too near to the player, and somewhere else each
// time. The height is that of the zone's middle.
Vec3 respawn_spot(const std::string& zone, int slot, int life, const Vec3& player, const Vec3& origin, double radius);

bool is_rare(const std::string& zone, int64_t day, int slot);          // `slot` counts the zone's monsters, pack by pack
bool should_wake(double distance, int awake, int most = AWAKE_MAX);    // call it for the nearest monster first: `awake` counts those that already are

}  // namespace SpawnPlan
