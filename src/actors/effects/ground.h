// Finds the floor, paving or land below a point. Creatures don't count as ground, nor do posts and other narrow things.
#pragma once
#include "core/geometry.h"

class Scene;
class Terrain;

struct Ground {
	Vec3 at;
	Vec3 up{0, 1, 0};

	Vec3 turn() const;  // the turn with which something flat lies on it
};

Ground ground_below(Scene& scene, const Terrain& terrain, const Vec3& at);   // in a lake, this is its bed
Ground surface_below(Scene& scene, const Terrain& terrain, const Vec3& at);  // of a lake the water
