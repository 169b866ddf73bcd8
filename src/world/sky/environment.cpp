#include "world/sky/environment.h"

#include "engine/scene/environment.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"

void WorldEnvironment::build() {
	_stage.models.clear_caches();
	apply_graphics();

	_sun = &_stage.root().make<LightNode>("Sun", LightNode::Sun, Colour{1, 0.955, 0.9}, 2.6);
	_sun->shadow = true;
	if (_stage.gfx.fill_light) {
		_fill = &_stage.root().make<LightNode>("SkyFill", LightNode::Sun, Colour{0.62, 0.74, 1.0}, 0.1);
		_fill->turn({radians(-62), radians(130), 0});
		_fill->specular = 0;
	}

	_water = &_stage.root().make<MeshNode>("Sea", Form::square(1600, 1600, 8),
	                                       _stage.models.water_mat({0.05, 0.27, 0.38}, {0.3, 0.58, 0.7}, 0.84, !_stage.gfx.water_depth),
	                                       Vec3{0, Terrain::WATER_Y, 0});
	_water->showing.casts_shadow = false;
}

void WorldEnvironment::apply_graphics() {
	const GraphicsPreset& gfx = _stage.gfx;
	Models& models = _stage.models;
	if (models.light != _stage.light() || models.tier != _stage.game.platform.gfx_tier) models.clear_caches();
	models.light = _stage.light();  // counts for everything that is built from now on; what already stands isn't changed
	models.tier  = _stage.game.platform.gfx_tier;

	Environment& air = _stage.scene.environment;
	air.ambient_occlusion = gfx.ssao;
	air.glow              = gfx.glow;
	air.bounced_light     = gfx.ssil;
	air.mirrors           = gfx.ssr;
	air.far_mirrors       = gfx.water_depth;
	air.mist              = gfx.volumetric_fog;
	air.soft_distance     = gfx.dof;
	air.tone              = gfx.tonemap == "filmic" ? Environment::Tone::Filmic : Environment::Tone::Agx;
	air.white             = gfx.tonemap_white;

	_stage.quality = {
		.render_scale    = gfx.render_scale,
		.msaa            = gfx.msaa,
		.screen_aa       = gfx.screen_aa != 0,
		.shadow_splits   = gfx.shadow_splits,
		.shadow_distance = gfx.shadow_distance,
		.shadow_size     = gfx.shadow_size,
		.soft_shadows    = gfx.soft_shadow_quality,
		.lamp_shadows    = gfx.lamp_shadow,
		.lightest        = _stage.light(),
		.decoration      = _stage.quality.decoration,
		.mesh_lod        = gfx.mesh_lod,
	};
}

void WorldEnvironment::follow(const Vec3& player) { _water->at({snap(player.x, 100), Terrain::WATER_Y, snap(player.z, 100)}); }

void WorldEnvironment::watch_water() {
	_water->visible = _stage.ground.meets_the_sea();  // the sea isn't drawn where only dry land is near: it would still cost its reflections
	if (!_stage.scene.camera) return;
	Vec3 eye     = _stage.scene.camera->world_at();
	_under_water = eye.y < _stage.terrain.water(eye.x, eye.z) && _stage.terrain.is_water(eye.x, eye.z);  // not in a dry pit
	_stage.scene.environment.under_water.a = _under_water ? 0.35 : 0;
}

void WorldEnvironment::sun_height(double degrees) {
	double low = clamp((70 - degrees) / (70 - 6), 0, 1);
	_sun->shadow_normal_bias = blend(2.0, 5.0, low);
}
