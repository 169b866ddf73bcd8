// The colour rule of the world: surfaces are muted, accents a little livelier, nothing is quite black or white.
#pragma once
#include "core/colour.h"

namespace Palette {

inline constexpr double BASE_SAT_MAX = 0.52, ACCENT_SAT_MAX = 0.85;
inline constexpr double VAL_MIN = 0.06, VAL_MAX = 0.96;

Colour clamp_sat(const Colour& colour, double most);
inline Colour harmonize(const Colour& colour) { return clamp_sat(colour, BASE_SAT_MAX); }
inline Colour accent(const Colour& colour) { return clamp_sat(colour, ACCENT_SAT_MAX); }  // petals, gems, ribbons

}  // namespace Palette
