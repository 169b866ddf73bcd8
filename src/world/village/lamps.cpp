/*
 * Builds lantern posts and the lights that belong to them. raise_lantern() makes the post and
 * leaves its light to add_lamp(), which adds a point light and a bright spot on the ground. Post,
 * light and spot are all handed to the sky scene for the night.
 */
#include "world/village/lamps.h"

#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/bricks/light_spots.h"
#include "models/bricks/pieces.h"
#include "models/models.h"
#include "rules/settings/graphics_presets.h"
#include "world/stage.h"
#include "world/village/paving.h"

void raise_lantern(Stage& stage, const Vec3& at, const Lamp& lamp, double size) {
	constexpr Ink   IRON = ink({0.18, 0.18, 0.2}, 0.5, 0.6), GLASS = glow({1, 0.84, 0.52}, 2.6);
	constexpr Piece POST[] = {
		{Tube, {0.17, 0.5, 0.1},    {0, 0.5, 0},  {}, IRON},
		{Tube, {0.06, 3.7, 0.05},   {0, 1.9, 0},  {}, IRON},
		{Box,  {0.42, 0.05, 0.05},  {0, 3.3, 0},  {}, IRON},  // for a ladder
		{Tube, {0.1, 0.1, 0.17},    {0, 3.76, 0}, {}, IRON},
		{Tube, {0.13, 0.36, 0.19},  {0, 3.99, 0}, {}, GLASS},
		{Tube, {0.28, 0.2, 0.05},   {0, 4.27, 0}, {}, IRON},
	};
	auto&  post = stage.root().make<StaticBody>("StreetLamp", std::vector{Collider::cylinder(0.2, 4.2 * size, {0, 2.1 * size, 0})}, at);
	Bricks bricks(stage.models, post);
	bricks.material(GLASS)->albedo = {0.9, 0.9, 0.86};
	bricks.add(POST, {}, 0, size);
	stage.sky.glow_at_night(post);
	// Puts the light inside the glass, whose middle is at 3.99 m before scaling: a size of 0.72
	// gives 2.88 m above `at`.
	add_lamp(stage, lamp, at + Vec3{0, 4 * size, 0});
}

void add_lamp(Stage& stage, const Lamp& lamp, const Vec3& at) {
	auto& light = stage.root().make<LightNode>("Lamp", LightNode::Point, lamp.colour, lamp.energy, lamp.range);
	light.at(at);
	light.attenuation = lamp.attenuation;
	light.shadow      = stage.gfx.lamp_shadow;
	stage.sky.add_night_light(light);

	auto pool = light_pool(stage.models, lamp.pool, lamp.colour, pool_strength(lamp.energy, lamp.range));
	// Needs the radius because a wide spot can reach a higher slab than the one under its middle.
	pool->at({at.x, Paving::light_y(at, lamp.pool), at.z});
	if (!stage.models.light) pool->material = ground_light(*pool->material, lamp.pool);
	stage.sky.add_night_light(stage.root().add(std::move(pool)));
}
