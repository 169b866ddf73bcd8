// Air, sky and post-processing of the whole picture, and how much drawing the machine can afford.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

struct Environment {
	// Sky, from the top down. It lights the scene.
	Colour sky_top{0.32, 0.52, 0.82}, sky_horizon{0.72, 0.8, 0.88}, ground_horizon{0.62, 0.66, 0.66}, ground_bottom{0.3, 0.32, 0.3};
	double sky_curve = 0.12;              // smaller: a thinner band at the horizon
	double ground_curve = 0.08;
	double sky_energy = 1;
	double sun_disc = 5, sun_curve = 0.08;  // ° of the glow round the sun

	Colour ambient{0.45, 0.55, 0.85};     // the part of the surrounding light that doesn't come from the sky
	double ambient_energy = 0.6, ambient_sky_share = 0.75;

	bool   fog = true;
	Colour fog_colour{0.7, 0.78, 0.85};
	double fog_density = 0.008;           // share of fog = 1 - e^-(density × m)²: clear near by, thick far away
	double fog_sun_scatter = 0.5, fog_aerial = 0.85, fog_on_sky = 0.35;

	// Post-processing, after the 3D view and before the UI.
	enum class Tone : uint8_t { Filmic, Agx, Plain } tone = Tone::Agx;
	double exposure = 1, white = 8;
	double brightness = 1, contrast = 1.25, saturation = 1.25;
	bool   glow = true;
	double glow_intensity = 0.25, glow_bloom = 0.05, glow_threshold = 1.25;
	bool   ambient_occlusion = true;
	double ao_radius = 1.4, ao_intensity = 2.6, ao_power = 1.6, ao_light_share = 0.15;  // ao_light_share: how much of the direct light is also taken from corners
	bool   far_mirrors = false;           // smooth water mirrors hills, woods and clouds that are far behind it. Cheap, but wrong for near things
	// What only the best graphics show.
	bool   bounced_light = false;         // coloured walls tint what stands beside them
	bool   mirrors       = false;         // smooth water mirrors what stands behind it
	bool   mist          = false;         // mist on the ground, which also glows round lamps
	double mist_density  = 0.012, mist_height = 2.5;  // share of the light that one metre of mist scatters; height of the mist, m
	bool   soft_distance = false;         // what is far is out of focus
	double soft_from = 55, soft_over = 45, soft_radius = 0.0028;  // m from the eye where the blur begins; m until it is full; its radius as a share of the picture's height
	double dark_edge = 0;                 // how much of the light the picture loses in its corners
	Colour under_water{0.1, 0.3, 0.42, 0};  // laid over the 3D view; alpha 0.35 while the eye is under water
};

// What may change while the game runs.
struct Quality {
	double render_scale = 1;       // of the window's pixels; the UI is never scaled
	int    msaa = 0;               // ≠ 0: 2×
	bool   screen_aa = true;
	int    shadow_splits = 2;      // 1, 2 or 4
	double shadow_distance = 120;  // m
	int    shadow_size = 2048;     // px
	int    soft_shadows = 1;       // 0 hard .. 5
	bool   lamp_shadows = false;
	bool   lightest = false;       // the lightest graphics: no debanding, cheap reflections
	double decoration = 1;         // × the distance at which things disappear (Showing::visibility_end)
	double mesh_lod = 1;           // px by which a coarse shape may differ from the full one on the screen
};
