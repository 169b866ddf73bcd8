// Plots of land. Every healing lake and every wild field has one. A player who walks up to a plot knows it from then on,
// and can buy it. A plot's id is its square of the map, "cx:cz".
#pragma once
#include <optional>
#include <string>

#include "core/result.h"
#include "rules/character/character.h"
#include "rules/land/world_map.h"

class Terrain;

namespace Realty {

inline constexpr double  PLOT_HALF  = 9;     // m; a plot is a square
inline constexpr double  PLOT_LIFT  = 0.25;  // m by which a plot is higher than the ground around it
inline constexpr int64_t BASE_PRICE = 1200;  // gold, near the village

std::string          land_id(Chunk chunk);
std::optional<Chunk> chunk_of(const std::string& land);  // none: that is no land's id
Vec3                 plot_center(const MapSite& site);
Vec3                 plot_origin(const MapSite& site, const Terrain& terrain);  // low corner of the cell 0, 0, 0: a hand above the ground
inline bool          has_plot(const MapSite& site) { return site.kind == "healing" || site.kind == "wild"; }

bool near_plot(const MapSite& site, const Vec3& player);     // near enough for the player to get to know the plot
bool at_plot(const MapSite& site, const Vec3& player);       // true on the plot and so near to its edge that one can work there
bool discover(CharacterState& state, const MapSite& site);  // true when the plot was unknown before
inline bool owns(const CharacterState& state, const std::string& land) { return state.lands.has(land); }

int64_t price_for(Chunk chunk, std::string_view kind);

// A plot that the character has seen, as the map and the realtor show it.
struct Plot {
	std::string id, name, kind;
	Chunk       chunk;
	int64_t     price = 0;  // today
	bool        owned = false;
};
std::vector<Plot> catalog(const CharacterState& state);  // from the village outward

struct Deal : Result {
	int64_t gold = 0;  // paid or received
};
Deal buy(Character& who, const std::string& land);
Deal sell(Character& who, const std::string& land);  // pays half of what it cost; everything that stands or grows there is lost

}  // namespace Realty
