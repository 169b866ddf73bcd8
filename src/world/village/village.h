// The village at the world's origin: ground, roads, houses, market, trees, fence. Built once, at boot.
#pragma once
#include "rules/land/village_plan.h"
#include "world/sky/sky_scene.h"

class Village {
public:
	static constexpr double RADIUS = 52;               // of the fence
	static constexpr Vec3   REVIVE_POINT{-2.6, 2, 19}; // where one comes back to life, and arrives: beside the lamp

	Village(Stage& stage, SkyScene& sky) : _stage(stage), _sky(sky) {}

	void build();
	void tick(double dt);  // the fountain

	const VillagePlan::Plan& plan() const { return _plan; }

private:
	Stage&            _stage;
	SkyScene&         _sky;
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
