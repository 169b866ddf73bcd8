// Plots of land. Every healing lake and every wild field has one; who walks up to it knows it from then on, and may
// own it. A land's id is its square of the map, "cx:cz".
#pragma once
#include <optional>
#include <string>

#include "rules/character/character_state.h"
#include "rules/land/world_map.h"

namespace Realty {

inline constexpr double PLOT_HALF = 9;  // m; a plot is a square

std::string          land_id(Chunk chunk);
std::optional<Chunk> chunk_of(const std::string& land);  // none: that is no land's id
Vec3                 plot_center(const MapSite& site);

bool near_plot(const MapSite& site, const Vec3& player);     // near enough to know it
bool discover(CharacterState& state, const MapSite& site);  // true when it is new
inline bool owns(const CharacterState& state, const std::string& land) { return state.lands.has(land); }

}  // namespace Realty
