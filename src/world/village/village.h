// The village at the world's origin: ground, roads, houses, market, trees, fence. Built once, at boot.
#pragma once
#include "engine/scene/things.h"
#include "rules/land/village_plan.h"
#include "world/sky/sky_scene.h"

struct Stage;

class Village {
public:
	static constexpr double RADIUS = 52;  // of the fence

	// Where new characters begin, and where players arrive and come back to life: they look across the plaza to the
	// fountain.
	static constexpr Vec3   REVIVE_POINT{5, 2, 17};
	static constexpr double REVIVE_FACING = 0.35;

	static constexpr Vec3   HALL_OF_FAME{0, 0, -3};

	explicit Village(Stage& stage) : _stage(stage) {}

	void build();
	void tick(double dt);  // the fountain

	const VillagePlan::Plan& plan() const { return _plan; }

private:
	Stage&            _stage;
	VillagePlan::Plan _plan;
	MeshNode*         _fountain_top = nullptr;
	double            _fountain_t   = 0;

	void build_ground(Random& random);
	void build_houses(Random& random);
	void build_market(Random& random);
	void build_well();
	void build_hall_of_fame();
	void plant_trees(Random& random);
	void build_fence();
};
