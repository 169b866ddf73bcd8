// How many monsters a hunting ground holds, in which packs, and where; where a slain one comes back; who glitters
// today; who is awake. All of it follows from the zone's id and small numbers: the same on every device.
// Places are flat (x and z), in metres.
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

// Packs hold one species each and four at most. The species of pack i is number i modulo the zone's list.
std::vector<int>  pack_sizes(const std::string& zone, int count, int species);
Vec2              entrance(const Vec3& origin, double radius, double pad);  // from the zone's middle
// From the zone's middle, one for each pack. `gate`: the entrance, of which they keep `safe` m clear; the first pack, the
// mildest, stands nearest to it.
std::vector<Vec2> pack_spots(const std::string& zone, double radius, int packs, std::optional<Vec2> gate = {}, double safe = ENTRANCE_SAFE);
Vec2              member_offset(const std::string& zone, int pack, int member, int size);  // from the pack's spot; 0 leads and stands on it

// In the world: a little away from the player, inside the zone, another one for each life. As high as the zone's middle.
Vec3 respawn_spot(const std::string& zone, int slot, int life, const Vec3& player, const Vec3& origin, double radius);

bool is_rare(const std::string& zone, int64_t day, int slot);          // `slot` counts the zone's monsters, pack by pack
bool should_wake(double distance, int awake, int most = AWAKE_MAX);    // asked for the nearest first

}  // namespace SpawnPlan
