#include "world/village/lamps.h"

#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/bricks/light_spots.h"
#include "models/models.h"
#include "rules/settings/graphics_presets.h"
#include "world/stage.h"
#include "world/village/paving.h"

void add_lamp(Stage& stage, const Lamp& lamp, const Vec3& at) {
	auto& light = stage.root().make<LightNode>("Lamp", LightNode::Point, lamp.colour, lamp.energy, lamp.range);
	light.at(at);
	light.attenuation = lamp.attenuation;
	light.shadow      = stage.gfx.lamp_shadow;
	stage.sky.add_night_light(light);

	auto pool = light_pool(stage.models, lamp.pool, lamp.colour, pool_strength(lamp.energy, lamp.range));
	pool->at({at.x, Paving::light_y(at, lamp.pool), at.z});
	stage.sky.add_night_light(stage.root().add(std::move(pool)));
}
