// The land seen from above, for the maps: sea, lakes, sand, fields, hills, mountains and snow, coloured by their heights.
// Asking for heights is slow, so a picture is made a few rows at a time.
#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "core/colour.h"
#include "core/rect.h"
#include "core/wall_clock.h"

namespace MapTerrain {

struct Ground {
	std::string_view name;
	Colour           colour;
};
std::span<const Ground> legend();  // "바다", "호수·강", "모래" …

Colour colour_of(double height, double slope, double snow_line);  // m, rise over run, m

using HeightAt = std::function<double(double x, double z)>;

// One picture in the making.
class Baking {
public:
	Baking(const Rect& area, int side, double snow_line, HeightAt height);  // area: x and z, m; side: pixels, 2 at least

	bool step(double seconds, const WallClock& clock);  // at least one row; true once all are there
	std::vector<uint8_t> pixels() const;  // 4 bytes each, sRGB, north on top; the outermost ones lie on the area's rim

	const Rect   area;
	const int    side;
	const double snow_line;

private:
	HeightAt           _height;
	int                _row = 0;
	std::vector<float> _heights;  // m

	float at(int x, int y) const;
};

// Is a picture of `baked` still good for showing `seen`? Not when it ends too early, is far too coarse or far too fine.
bool still_good(const Rect& baked, const Rect& seen);
Rect with_rim(const Rect& seen);  // what to bake for it, so that one can walk and drag for a while

}  // namespace MapTerrain
