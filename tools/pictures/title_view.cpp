/*
 * Computes the picture pixel by pixel, from back to front: the sky gives a first colour, then
 * hills, houses and meadow paint over it wherever they cover the point. Both coordinates are
 * divided by the height, so x runs to about 1.78 and shapes keep their proportions. The bytes are
 * gathered in one buffer and go out as a PNG.
 */
#include "title_view.h"
#include <algorithm>
#include <cmath>
#include "canvas.h"

namespace {

constexpr int WIDE = 1920, HIGH = 1080;
constexpr Rgb NIGHT{0.16, 0.22, 0.42}, DAWN{0.98, 0.72, 0.52}, GLOW{1.0, 0.90, 0.70}, LAMP{1.0, 0.82, 0.42};

// Heights are shares of the picture, 0 at its top.
struct Hills {
	double top, rise;  // the ridge's middle, and how far it wanders
	int    waves;
	Rgb    colour;
};
// Farthest first, since a later ridge covers an earlier one.
constexpr Hills HILLS[] = {
	{0.56, 0.16, 5, {0.52, 0.47, 0.60}},
	{0.62, 0.12, 7, {0.38, 0.41, 0.50}},
	{0.70, 0.08, 6, {0.26, 0.36, 0.36}},
};

struct House {
	double x, foot, wide, wall, roof;  // shares of the picture's height, x from its left edge
	Rgb    tiles;
};
constexpr House HOUSES[] = {
	{0.20, 0.80, 0.17, 0.075, 0.085, {0.46, 0.26, 0.24}}, {0.43, 0.78, 0.13, 0.060, 0.070, {0.30, 0.33, 0.42}},
	{1.24, 0.78, 0.14, 0.065, 0.080, {0.34, 0.30, 0.40}}, {1.61, 0.81, 0.20, 0.080, 0.095, {0.50, 0.29, 0.24}},
	{1.42, 0.79, 0.12, 0.055, 0.070, {0.30, 0.36, 0.36}}, {0.64, 0.80, 0.15, 0.070, 0.080, {0.42, 0.30, 0.26}},
};

Rgb sky(double x, double y) {
	Rgb    colour = mix(NIGHT, DAWN, smooth(0.05, 0.62, y));
	double dx = x - 0.92, dy = (y - 0.60) * 1.5, sun = std::sqrt(dx * dx + dy * dy);
	colour = mix(colour, GLOW, 0.85 * smooth(0.55, 0.0, sun));
	double cloud = layers(x / 2, y, 4, 18, 4, 101);
	colour = mix(colour, mix(DAWN, GLOW, y), 0.55 * smooth(0.52, 0.74, cloud) * smooth(0.0, 0.3, y));
	// Halving both coordinates makes square cells 36 pixels wide, so a star is a round dot that
	// fades out about 2 pixels from its centre.
	Cell star = cell(x / 2, y / 2, 60, 60, 102);
	return mix(colour, {1, 1, 1}, smooth(0.06, 0.02, star.near) * smooth(0.3, 0.0, y) * dice(103, star.id));
}

void draw(const House& house, double x, double y, Rgb& colour) {
	// side is 0 in the middle and 1 at half the width, the same to left and right, so a single
	// test below paints two windows.
	double side = std::fabs(x - house.x) / (house.wide / 2), top = house.foot - house.wall;
	if (side < 0.84 && y >= top && y < house.foot) {
		colour = mix({0.50, 0.44, 0.42}, {0.34, 0.31, 0.34}, (y - top) / house.wall);
		double pane = std::fabs(side - 0.42) * house.wide / 2, up = std::fabs(y - top - house.wall * 0.45);
		if (pane < 0.010 && up < 0.014) colour = pane < 0.0012 || up < 0.0012 ? Rgb{0.3, 0.22, 0.2} : LAMP;
		if (side * house.wide < 0.018 && y > house.foot - house.wall * 0.62) colour = {0.26, 0.19, 0.18};
	}
	double ridge = top - house.roof * (1 - side);
	// The roof comes after the wall and reaches 0.006 below the wall's top to cover the join. The
	// first house has that top at 0.725 and its peak at 0.64; at side 1.06 the slope has sunk to
	// 0.730, just inside the lip.
	if (side < 1.06 && y >= ridge && y < top + 0.006) {
		double rows = (y - top) * 110;
		colour = house.tiles * (0.82 + 0.22 * (rows - std::floor(rows)) + 0.25 * smooth(0.012, 0.0, y - ridge));
	}
}

}  // namespace

void save_title_view(const std::string& path) {
	std::vector<uint8_t> bytes;
	bytes.reserve(WIDE * HIGH * 3);
	for (int j = 0; j < HIGH; j++)
		for (int i = 0; i < WIDE; i++) {
			double x = (i + 0.5) / HIGH, y = (j + 0.5) / HIGH;
			Rgb    colour = sky(x, y);
			for (const Hills& hills : HILLS) {
				// x / 2 stays below 1, so the ridge doesn't repeat within the picture.
				double ridge = hills.top + hills.rise * (layers(x / 2, 0, hills.waves, 1, 5, 110 + hills.waves) - 0.5);
				if (y > ridge) colour = mix(hills.colour, DAWN, 0.45 * smooth(0.14, 0.0, y - ridge) * smooth(1.0, 0.1, std::fabs(x - 0.92)));
			}
			for (const House& house : HOUSES) draw(house, x, y, colour);

			double meadow = 0.79 + 0.03 * (layers(x / 2, 0, 4, 1, 3, 120) - 0.5);
			double blades = 0.018 * noise(x / 2, 0, 700, 1, 121) * noise(x / 2, 0, 60, 1, 122);
			if (y > meadow - blades) {
				// The meadow starts no higher than 0.757, so the divisor stays above 0. deep falls
				// from about 0.77 at y 0.79 to 0.29 at the bottom, which makes the tufts there
				// wider.
				double near = smooth(meadow, 1.0, y), deep = 0.1 / (y - 0.66);
				double tuft = layers((x - 0.95) * deep, deep, 90, 50, 3, 123);  // smaller toward the village
				colour = mix(Rgb{0.30, 0.42, 0.30}, {0.12, 0.20, 0.17}, near) * (0.85 + 0.3 * tuft);
				double path_half = 0.02 + 0.16 * near, off = std::fabs(x - 0.95 - 0.06 * near);
				colour = mix(colour, mix(Rgb{0.58, 0.48, 0.42}, {0.30, 0.25, 0.24}, near) * (0.9 + 0.2 * tuft), smooth(path_half, path_half * 0.7, off));
			}
			for (double part : {colour.r, colour.g, colour.b}) bytes.push_back(uint8_t(clamp01(part) * 255 + 0.5));
		}
	save_png(path, WIDE, HIGH, bytes, 3);
}
