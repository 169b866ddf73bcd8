// Lights that burn from dusk to dawn, each with a pool of light on the ground.
#pragma once
#include "world/sky/sky_scene.h"

struct Lamp {
	Colour colour;
	double energy, range;
	double pool;             // m, radius on the ground
	double attenuation = 1;
};

inline constexpr Lamp STREET_LAMP{{1, 0.82, 0.56}, 3.4, 22, 7, 1.4};
inline constexpr Lamp TORCH{{1, 0.7, 0.38}, 2.4, 12, 4.4};

void add_lamp(Stage& stage, SkyScene& sky, const Lamp& lamp, const Vec3& at);
