// What each graphics level draws, and the ladder on which the player steps through the levels.
#pragma once
#include <string>

struct GraphicsPreset {
	bool   ssao = true, ssil = true, ssr = true;  // shading in corners, indirect light, reflections on the screen
	bool   volumetric_fog = true, glow = true, dof = true;
	int    shadow_splits = 4;          // cascades: 1, 2 or 4
	double shadow_distance = 190;      // m
	int    shadow_size = 4096;         // texels
	int    soft_shadow_quality = 3;    // 0 hard .. 5
	bool   lamp_shadow = true;
	int    msaa = 2;                   // 0: off; otherwise 2 samples for each pixel
	int    screen_aa = 1;              // 0 = off
	double render_scale = 1;           // of the 3D picture
	double mesh_lod = 1;               // larger = coarser sooner
	double far_plane = 600;            // m
	double particles = 1, burst_fx = 1, grass = 2.6;  // factors on amounts
	int    clouds = 0;                 // flat cards, for the light level's sky
	bool   fill_light = true, water_depth = true;
	std::string tonemap = "agx";       // or "filmic"
	double tonemap_white = 8;
	double contrast = 1.25, saturation = 1.25;

	bool operator==(const GraphicsPreset&) const = default;
};

namespace GraphicsPresets {

inline constexpr int TIERS = 3, TIER_DEFAULT = 1, STEPS = 4;

struct Level {
	bool light = false;  // the lightest of all; `tier` doesn't matter then
	int  tier = TIER_DEFAULT;
};

GraphicsPreset preset(bool light, int tier = TIER_DEFAULT);

// 0 아주 가볍게, 1 가볍게, 2 보통, 3 예쁘게; steps wrap round in both directions.
int         ladder_index(const Level& level);
Level       ladder_at(int step);
std::string ladder_name(int step);

}  // namespace GraphicsPresets
