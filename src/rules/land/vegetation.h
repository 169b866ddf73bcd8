// How many blades of grass and flowers a field gets at a graphics level.
#pragma once
#include <algorithm>
#include <cmath>

namespace Vegetation {

inline constexpr int MAX_BLADES = 30000;  // in one field

inline int grass_count(int base, double scale = 1.0) {
	return int(std::clamp(std::round(std::max(base, 0) * std::max(scale, 0.0)), 0.0, double(MAX_BLADES)));
}

// Flowers only where the grass is thick and the graphics rich.
inline int flower_count(int grass, double scale = 1.0) {
	return grass < 400 || scale < 1.5 ? 0 : std::min(600, int(std::round(grass * 0.025)));
}

}  // namespace Vegetation
