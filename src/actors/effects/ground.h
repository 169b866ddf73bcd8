// What one stands on below a point: floor, paving or land. Creatures don't count, nor posts and other narrow things.
#pragma once
#include "core/geometry.h"

class Scene;
class Terrain;

struct Ground {
	Vec3 at;
	Vec3 up{0, 1, 0};

	Vec3 turn() const;  // of something flat that lies on it
};

Ground ground_below(Scene& scene, const Terrain& terrain, const Vec3& at);   // of a lake its bed
Ground surface_below(Scene& scene, const Terrain& terrain, const Vec3& at);  // of a lake the water
