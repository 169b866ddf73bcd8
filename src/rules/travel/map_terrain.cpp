#include "rules/travel/map_terrain.h"

#include <cmath>

#include "rules/land/terrain.h"

namespace {

constexpr Colour DEEP_SEA{0.42, 0.62, 0.88}, SHORE{0.3, 0.5, 0.78};
enum { Sea, Lake, Sand, Field, Hill, Mountain, Snow };
constexpr MapTerrain::Ground GROUNDS[] = {
	{"바다", {0.62, 0.8, 0.95}}, {"호수·강", {0.72, 0.88, 0.98}}, {"모래", {0.94, 0.89, 0.72}}, {"들판", {0.82, 0.91, 0.72}},
	{"언덕", {0.56, 0.76, 0.5}}, {"산", {0.76, 0.66, 0.54}},      {"눈", {0.97, 0.97, 0.99}},
};

constexpr double COARSE = 10;      // m between samples: from here on a river can lie between two of them
constexpr double RIM    = 0.35;    // of what is seen, on each side
constexpr double FINEST = 1.7, COARSEST = 0.6;  // × as large as when its picture was made: a picture is good between these two

bool is_wet(double height) { return height < Terrain::WATER_Y; }

}  // namespace

std::span<const MapTerrain::Ground> MapTerrain::legend() { return GROUNDS; }

Colour MapTerrain::colour_of(double height, double slope, double snow_line) {
	if (is_wet(height)) {
		double depth = Terrain::WATER_Y - height;
		if (depth > 2.6) return GROUNDS[Sea].colour.mixed(DEEP_SEA, smoothstep(2.6, 9, depth));
		return GROUNDS[Lake].colour.mixed(GROUNDS[Sea].colour, smoothstep(0.6, 2.6, depth));
	}
	if (height < Terrain::SHORE_Y) return GROUNDS[Sand].colour;  // flats beside water lie exactly at this height, and are shown as field

	Colour ground = GROUNDS[Mountain].colour;
	if (height <= Terrain::MOUNTAIN_Y) {
		double hilly = std::max(smoothstep(6, 12, height), smoothstep(0.35, 0.65, slope));
		ground = GROUNDS[Field].colour.mixed(GROUNDS[Hill].colour, hilly).mixed(GROUNDS[Mountain].colour, smoothstep(18, Terrain::MOUNTAIN_Y, height));
	}
	return ground.mixed(GROUNDS[Snow].colour, smoothstep(snow_line - 6, snow_line + 1, height));
}

MapTerrain::Baking::Baking(const Rect& area, int side, double snow_line, HeightAt height)
	: area(area), side(std::max(2, side)), snow_line(snow_line), _height(std::move(height)), _heights(size_t(this->side) * size_t(this->side)) {}

bool MapTerrain::Baking::step(double seconds, const WallClock& clock) {
	const double until = clock.seconds() + seconds;
	const Vec2   step  = area.size / double(side - 1);
	while (_row < side) {
		for (int x = 0; x < side; x++) _heights[size_t(_row) * size_t(side) + size_t(x)] = float(_height(area.at.x + x * step.x, area.at.y + _row * step.y));
		_row++;
		if (clock.seconds() >= until) break;
	}
	return _row >= side;
}

float MapTerrain::Baking::at(int x, int y) const {
	return _heights[size_t(std::min(std::max(y, 0), side - 1)) * size_t(side) + size_t(std::min(std::max(x, 0), side - 1))];
}

std::vector<uint8_t> MapTerrain::Baking::pixels() const {
	std::vector<uint8_t> pixels;
	pixels.reserve(_heights.size() * 4);
	double apart = std::max(0.001, area.size.x / (side - 1));
	for (int y = 0; y < side; y++)
		for (int x = 0; x < side; x++) {
			double here  = at(x, y);
			double left  = at(x - 1, y), right = at(x + 1, y), above = at(x, y - 1), below = at(x, y + 1);
			Colour colour;
			int wet = is_wet(left) + is_wet(right) + is_wet(above) + is_wet(below);
			if (is_wet(here) && apart > COARSE && wet < 2) colour = GROUNDS[Field].colour;  // all that the samples have caught of a river: left out, because it would look like a puddle
			else if (is_wet(here) && wet < 4) colour = SHORE;
			else colour = colour_of(here, std::hypot(right - left, below - above) / (2 * apart), snow_line);
			for (double part : {colour.r, colour.g, colour.b, 1.0}) pixels.push_back(uint8_t(std::lround(part * 255)));
		}
	return pixels;
}

bool MapTerrain::still_good(const Rect& baked, const Rect& seen) {
	bool   whole = baked.left() <= seen.left() && baked.top() <= seen.top() && baked.right() >= seen.right() && baked.bottom() >= seen.bottom();
	double zoom  = baked.size.x / ((1 + 2 * RIM) * std::max(1e-6, seen.size.x));
	return whole && zoom <= FINEST && zoom >= COARSEST;
}

Rect MapTerrain::with_rim(const Rect& seen) { return {seen.at - seen.size * RIM, seen.size * (1 + 2 * RIM)}; }
