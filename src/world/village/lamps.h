// Lights that burn from dusk to dawn. Each also lights a spot on the ground.
#pragma once
#include "world/sky/sky_scene.h"

struct Stage;

struct Lamp {
	Colour colour;
	double energy, range;
	double pool;             // m, radius on the ground
	double attenuation = 1;
};

inline constexpr Lamp STREET_LAMP{{1, 0.82, 0.56}, 1.5, 18, 6, 1.4};  // eight of them overlap on the plaza
inline constexpr Lamp TORCH{{1, 0.7, 0.38}, 1.9, 12, 4.4};

inline constexpr Lamp ROAD_LANTERN{{1, 0.8, 0.52}, 1.5, 13, 4.6, 1.3};

// A slim post of 4 m × `size` with its light on top; by day the glass is pale.
void raise_lantern(Stage& stage, const Vec3& at, const Lamp& lamp, double size = 1);

void add_lamp(Stage& stage, const Lamp& lamp, const Vec3& at);
