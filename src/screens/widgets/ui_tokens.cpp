#include "screens/widgets/ui_tokens.h"

#include <algorithm>
#include <cmath>

namespace Tok {

int font_px(int size, double scale) { return std::max(size, 1) * (scale >= 1.75 ? 2 : 1); }

bool is_galmuri_size(int px) { return std::find(std::begin(GALMURI_SIZES), std::end(GALMURI_SIZES), px) != std::end(GALMURI_SIZES); }

int step_down(int px) {
	int best = px;
	for (int size : GALMURI_SIZES)
		if (size < px) best = size;
	return best;
}

int outline_px(int font_size) { return std::max(OUTLINE_MIN, static_cast<int>(std::lround(font_size * 0.28))); }

double rel_lum(const Colour& colour) {
	auto linear = [](double c) {
		c = std::clamp(c, 0.0, 1.0);
		return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
	};
	return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
}

double contrast(const Colour& a, const Colour& b) {
	double one = rel_lum(a), other = rel_lum(b);
	return (std::max(one, other) + 0.05) / (std::min(one, other) + 0.05);
}

Colour blend(const Colour& front, const Colour& back) { return back.mixed(front, std::clamp(front.a, 0.0, 1.0)).with_alpha(1); }

Colour plate_over_sky() { return blend(BG_PLATE, WORST_BACKDROP); }

bool readable(const Colour& ink) { return contrast(ink, plate_over_sky()) >= 4.5; }

}  // namespace Tok
