// Colours as they are authored: sRGB, 0..1. All mixing runs on these values; only the renderer turns them to linear.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

struct Colour {
	double r = 1, g = 1, b = 1, a = 1;

	constexpr Colour() = default;
	constexpr Colour(double r, double g, double b, double a = 1) : r(r), g(g), b(b), a(a) {}

	bool operator==(const Colour&) const = default;
	constexpr Colour with_alpha(double alpha) const { return {r, g, b, alpha}; }
	constexpr Colour mixed(const Colour& to, double share) const {
		return {r + (to.r - r) * share, g + (to.g - g) * share, b + (to.b - b) * share, a + (to.a - a) * share};
	}
	constexpr Colour lightened(double share) const { return {r + (1 - r) * share, g + (1 - g) * share, b + (1 - b) * share, a}; }
	constexpr Colour darkened(double share) const { return {r * (1 - share), g * (1 - share), b * (1 - share), a}; }
	constexpr Colour times(const Colour& by) const { return {r * by.r, g * by.g, b * by.b, a * by.a}; }
	double luminance() const { return 0.2126 * r + 0.7152 * g + 0.0722 * b; }
};

constexpr uint8_t colour_byte(double part) { return static_cast<uint8_t>((part < 0 ? 0 : part > 1 ? 1 : part) * 255 + 0.5); }

struct Hsv {
	double h = 0, s = 0, v = 0;  // each 0..1
};

Hsv         to_hsv(const Colour& colour);
Colour      from_hsv(const Hsv& hsv, double alpha = 1);       // the hue wraps round
bool        read_colour(std::string_view text, Colour& out);  // "#" and 3, 4, 6 or 8 hex digits; the "#" may be missing
Colour      colour(std::string_view text, const Colour& or_else = {});
std::string colour_text(const Colour& colour, bool with_alpha = false);  // "rrggbb"
