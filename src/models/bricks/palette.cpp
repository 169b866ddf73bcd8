#include "models/bricks/palette.h"

#include "core/geometry.h"

#include <algorithm>

Colour Palette::clamp_sat(const Colour& colour, double most) {
	Hsv hsv = to_hsv(colour);
	hsv.s   = std::min(hsv.s, std::max(most, 0.0));
	hsv.v   = clamp(hsv.v, VAL_MIN, VAL_MAX);
	return from_hsv(hsv, colour.a);
}
