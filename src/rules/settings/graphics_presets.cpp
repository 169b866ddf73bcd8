#include "rules/settings/graphics_presets.h"
#include <algorithm>
#include "core/geometry.h"

namespace {

// The defaults of the struct are 예쁘게. Each lighter level names what differs.
GraphicsPreset tier_0() {
	GraphicsPreset p;
	p.ssao = p.ssil = p.ssr = p.volumetric_fog = p.glow = p.dof = false;
	p.lamp_shadow = p.fill_light = p.water_depth = false;
	p.shadow_splits = 1;
	p.shadow_distance = 80;
	p.shadow_size = 1024;
	p.soft_shadow_quality = 0;
	p.msaa = 0;
	p.render_scale = 0.8;
	p.mesh_lod = 4;
	p.far_plane = 360;
	p.particles = 0.5;
	p.burst_fx = 0.6;
	p.grass = 1.2;
	p.clouds = 10;
	return p;
}

GraphicsPreset light_level() {
	GraphicsPreset p = tier_0();
	p.shadow_splits = 2;
	p.shadow_distance = 70;
	p.screen_aa = 0;
	p.render_scale = 0.85;
	p.far_plane = 320;
	p.particles = 0.35;
	p.burst_fx = 0.4;
	p.grass = 1;
	p.tonemap = "filmic";
	p.tonemap_white = 6;
	p.contrast = 1.1;
	p.saturation = 1.12;
	return p;
}

GraphicsPreset tier_1() {
	GraphicsPreset p;
	p.ssil = p.ssr = p.volumetric_fog = p.dof = p.lamp_shadow = false;
	p.shadow_splits = 2;
	p.shadow_distance = 120;
	p.shadow_size = 2048;
	p.soft_shadow_quality = 1;
	p.msaa = 0;
	p.mesh_lod = 2;
	p.far_plane = 480;
	p.grass = 1.8;
	return p;
}

}  // namespace

GraphicsPreset GraphicsPresets::preset(bool light, int tier) {
	if (light) return light_level();
	if (tier <= 0) return tier_0();
	return tier == 1 ? tier_1() : GraphicsPreset{};
}

int GraphicsPresets::ladder_index(const Level& level) { return level.light ? 0 : std::clamp(level.tier, 0, TIERS - 1) + 1; }

GraphicsPresets::Level GraphicsPresets::ladder_at(int step) {
	const int at = static_cast<int>(positive_mod(int64_t{step}, int64_t{STEPS}));
	return at == 0 ? Level{true, 0} : Level{false, at - 1};
}

std::string GraphicsPresets::ladder_name(int step) {
	constexpr const char* NAMES[STEPS] = {"아주 가볍게", "가볍게", "보통", "예쁘게"};
	return NAMES[positive_mod(int64_t{step}, int64_t{STEPS})];
}
