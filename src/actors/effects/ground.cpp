#include "actors/effects/ground.h"

#include "engine/scene/scene.h"
#include "rules/land/terrain.h"

// The search begins so many metres above the point, since a point on the floor may lie a little below it; and it reaches so
// many metres down.
static constexpr double ABOVE = 0.5, DEEP = 40;

Ground ground_below(Scene& scene, const Terrain& terrain, const Vec3& at) {
	std::vector<const Node*> creatures;
	while (auto hit = scene.ray(at + Vec3{0, ABOVE, 0}, at - Vec3{0, DEEP, 0}, creatures, 1)) {
		if (hit->node->kind() != Node::Kind::CharacterBody) return {hit->at, hit->normal};
		creatures.push_back(hit->node);
	}
	return {terrain.snap(at)};
}

Ground surface_below(Scene& scene, const Terrain& terrain, const Vec3& at) {
	constexpr double SWIMMER = 1;  // m under the surface at most
	Ground ground = ground_below(scene, terrain, at);
	double water  = terrain.water(at.x, at.z);
	bool   afloat = ground.at.y < water && at.y > water - SWIMMER && terrain.is_water(at.x, at.z);
	return afloat ? Ground{{at.x, water, at.z}} : ground;
}

Vec3 Ground::turn() const { return {std::atan2(up.z, up.y), 0, -std::asin(clamp(up.x, -1, 1))}; }
