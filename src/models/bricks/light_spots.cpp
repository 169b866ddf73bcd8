#include "models/bricks/light_spots.h"

#include "core/text.h"

#include <algorithm>

MaterialRef Models::blob_mat() {
	if (_blob) return _blob;
	_blob                     = std::make_shared<Material>();
	_blob->albedo             = {0.03, 0.03, 0.05, 0.34};
	_blob->albedo_texture     = soft_dot_tex();
	_blob->blend              = Material::Blend::Alpha;
	_blob->unshaded           = true;
	_blob->no_received_shadow = true;
	return _blob;
}

MaterialRef Models::pool_material(const Colour& colour, double strength) {
	MaterialRef& shared = _pools[fill("%0.2f_%0.2f_%0.2f_%0.2f", colour.r, colour.g, colour.b, strength)];
	if (shared) return shared;
	shared                     = std::make_shared<Material>();
	shared->albedo             = colour.with_alpha(clamp(strength, 0, 1));
	shared->albedo_texture     = soft_dot_tex();
	shared->blend              = Material::Blend::Add;
	shared->cull               = Material::Cull::None;
	shared->unshaded           = true;
	shared->no_received_shadow = true;
	shared->priority           = 1;
	return shared;
}

// A sheet above the highest paving that it covers. It colours the ground that one sees through it, but not what stands on the
// ground: otherwise shoes and the feet of posts would shine.
static std::shared_ptr<const ShaderCode> ground_light_code() {
	static const auto code = [] {
		ShaderCode light{"ground_light"};
		light.unshaded = light.reads_depth = true;
		light.per_piece = {"vec3 tint", "float strength", "float reach"};
		light.fragment  = R"(
void surface(inout Surface s) {
	float behind = scene_depth(), stands = 1.0 - smoothstep(0.03, 0.07, abs(scene_depth_above(0.15) - behind));
	float far    = length((eye + (world - eye) * (behind / depth)).xz - origin.xz) / reach;
	s.albedo = tint;
	s.alpha  = strength * min(1.0 - far / 3.0, 1.55 - 1.55 * far) * (1.0 - stands);
	s.alpha  = far < 1.0 ? s.alpha : 0.0;
}
)";
		return std::make_shared<const ShaderCode>(std::move(light));
	}();
	return code;
}

MaterialRef ground_light(const Material& pool, double radius) {
	auto made    = std::make_shared<Material>(pool);
	made->shader = ground_light_code();
	made->albedo_texture = nullptr;
	made->set("tint", pool.albedo);
	made->set("strength", pool.albedo.a);
	made->set("reach", radius);
	return made;
}

std::unique_ptr<MeshNode> contact_shadow(Models& models, double radius) {
	auto made = std::make_unique<MeshNode>("ContactShadow", Form::square(radius * 2.6, radius * 2.6), models.blob_mat(), Vec3{0, BLOB_LIFT, 0});
	made->showing.casts_shadow   = false;
	made->showing.visibility_end = 45;
	return made;
}

std::unique_ptr<MeshNode> light_pool(Models& models, double radius, const Colour& colour, double strength) {
	double side = std::max(radius, 0.2) * 2;
	auto   made = std::make_unique<MeshNode>("LightPool", Form::square(side, side), models.pool_material(colour, strength));
	made->showing.casts_shadow = false;
	return made;
}

double pool_strength(double energy, double range) {
	return clamp(clamp(energy, 0, 8) * 0.17 * (6 / std::max(range, 0.5) + 0.45), 0.05, 0.85);
}
