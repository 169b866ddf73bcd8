#include "core/colour.h"

#include "core/text.h"

#include <algorithm>
#include <cmath>

Hsv to_hsv(const Colour& c) {
	double high = std::max({c.r, c.g, c.b}), low = std::min({c.r, c.g, c.b}), spread = high - low;
	Hsv    out{0, high == 0 ? 0 : spread / high, high};
	if (spread == 0) return out;
	double h = c.r == high ? (c.g - c.b) / spread : c.g == high ? 2 + (c.b - c.r) / spread : 4 + (c.r - c.g) / spread;
	out.h    = h < 0 ? h / 6 + 1 : h / 6;
	return out;
}

Colour from_hsv(const Hsv& hsv, double alpha) {
	double h = (hsv.h - std::floor(hsv.h)) * 6, s = hsv.s, v = hsv.v;
	int    side = static_cast<int>(h) % 6;
	double f = h - std::floor(h);
	double p = v * (1 - s), q = v * (1 - s * f), t = v * (1 - s * (1 - f));
	switch (side) {
		case 0: return {v, t, p, alpha};
		case 1: return {q, v, p, alpha};
		case 2: return {p, v, t, alpha};
		case 3: return {p, q, v, alpha};
		case 4: return {t, p, v, alpha};
		default: return {v, p, q, alpha};
	}
}

bool read_colour(std::string_view text, Colour& out) {
	if (!text.empty() && text[0] == '#') text.remove_prefix(1);
	size_t n = text.size();
	if (n != 3 && n != 4 && n != 6 && n != 8) return false;
	int digits[8];
	for (size_t i = 0; i < n; i++) {
		char c    = text[i];
		digits[i] = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1;
		if (digits[i] < 0) return false;
	}
	bool   short_form = n < 6;
	double parts[4]   = {1, 1, 1, 1};
	for (size_t i = 0; i < (short_form ? n : n / 2); i++)
		parts[i] = short_form ? digits[i] / 15.0 : (digits[2 * i] * 16 + digits[2 * i + 1]) / 255.0;
	out = {parts[0], parts[1], parts[2], parts[3]};
	return true;
}

Colour colour(std::string_view text, const Colour& or_else) {
	Colour out;
	return read_colour(text, out) ? out : or_else;
}

std::string colour_text(const Colour& c, bool with_alpha) {
	auto byte = [](double v) { return static_cast<int>(std::lround(std::clamp(v, 0.0, 1.0) * 255)); };
	std::string out = fill("%02x%02x%02x", byte(c.r), byte(c.g), byte(c.b));
	return with_alpha ? out + fill("%02x", byte(c.a)) : out;
}
