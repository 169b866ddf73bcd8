// How bursts of sparks and dust look, how shock rings and novas grow, and how long a blow lights its surroundings.
#pragma once
#include "core/colour.h"

#include <optional>
#include <string_view>
#include <utility>

namespace FxRules {

inline constexpr double RING_SEC  = 0.38;
inline constexpr double NOVA_SEC  = 0.55;
inline constexpr double LIGHT_SEC = 0.18;

struct Burst {
	int    amount;  // particles, all at once
	double life;    // s
	double speed;   // m/s at most
	double size;    // m at most
	double grav;    // m/s², upward
	double spread;  // ° round straight up
	Colour color;
};

// The particles of a burst. Nothing when the kind is unknown, or when hardly any particles would be left. `juice_level`:
// how strong the player wants effects; `burst_scale`: from the graphics level; `level`: strength of the blow, 0..1.
std::optional<Burst> config(std::string_view kind, double juice_level = 1, double burst_scale = 1, double level = 1);

std::string_view burst_of(std::string_view element);  // the kind for a skill's hit

std::pair<Colour, Colour> ramp_colors(std::string_view kind, const Colour& color);  // a particle's colour at its birth and at its end

double ring_radius(double from_radius, double t);
double ring_alpha(double t);
double nova_radius(double to_radius, double t);
double nova_alpha(double t);

struct Light {
	double energy, range;  // m
};
std::optional<Light> impact_light(int tier, bool light_gfx = false, bool ult = false);  // nothing for weak blows
double               light_fade(double t);  // × energy

}  // namespace FxRules
