// Lights that burn from dusk to dawn, each with a pool of light on the ground.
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

void add_lamp(Stage& stage, const Lamp& lamp, const Vec3& at);
