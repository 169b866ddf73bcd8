// The standard surfaces of Models, and the rules that make them fit together.
#include "models/bricks/palette.h"
#include "models/models.h"

namespace {

// Keeps roughness within a range that depends on how metallic the surface is. Values between metal and no metal are moved
// toward one of them.
void tone(double& roughness, double& metallic) {
	metallic  = smoothstep(0.2, 0.8, metallic);
	roughness = clamp(roughness, blend(0.55, 0.25, metallic), blend(0.92, 0.6, metallic));
}

int percent(double share) { return static_cast<int>(round_half_away(share * 100)); }
int byte(double channel) { return static_cast<int>(round_half_away(clamp(channel, 0, 1) * 255)); }

}  // namespace

MaterialRef Models::mat(const Colour& c, double roughness, double metallic, bool micro, bool raw) {
	MatKey key{byte(c.r), byte(c.g), byte(c.b), byte(c.a), percent(roughness), percent(metallic), micro, raw};
	MaterialRef& shared = _mats[key];
	if (!shared) shared = mat_fresh(c, roughness, metallic, micro, raw);
	return shared;
}

MaterialRef Models::mat_fresh(const Colour& colour, double roughness, double metallic, bool micro, bool raw) {
	auto made    = std::make_shared<Material>();
	made->albedo = raw ? colour : Palette::harmonize(colour);
	if (!raw) tone(roughness, metallic);
	made->roughness = roughness;
	made->metallic  = metallic;
	// Set in light graphics, too, where it isn't drawn: the renderer sees from it which shader programs it will need when
	// the player turns the graphics up.
	if (!raw) made->rim = 0.4;
	if (micro && !light) {
		made->normal_texture  = micro_normal();
		made->normal_strength = 0.35;
		made->uv_scale        = Vec3{0.6};
		made->triplanar       = tier >= 2;
	}
	return made;
}

MaterialRef Models::mat_glass(const Colour& colour) {
	auto made   = mat_fresh(colour, 0.15, 0, true, true);
	made->blend = Material::Blend::Alpha;
	return made;
}

MaterialRef Models::emissive(const Colour& colour, double energy) {
	auto made             = mat_fresh(colour, 0.4);
	made->emission        = colour;
	made->emission_energy = energy;
	return made;
}

void Models::clear_caches() {
	_mats.clear();
	_varied.clear();
	_blob = nullptr;
}
