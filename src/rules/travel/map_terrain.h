// The land seen from above, for the maps: sea, lakes, sand, fields, hills, mountains and snow, coloured by height. Working
// out heights is slow, so a picture is made some rows at a time.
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

// A picture that is being made.
class Baking {
public:
	Baking(const Rect& area, int side, double snow_line, HeightAt height);  // area: x and z, m; side: pixels, 2 at least

	bool step(double seconds, const WallClock& clock);  // works out at least one row; true when the picture is complete
	std::vector<uint8_t> pixels() const;  // 4 bytes for each pixel, sRGB, north on top; the outermost pixels lie on the edge of the area

	const Rect   area;
	const int    side;
	const double snow_line;

private:
	HeightAt           _height;
	int                _row = 0;
	std::vector<float> _heights;  // m

	float at(int x, int y) const;
};

// Can a picture of the area `baked` still be used to show `seen`? Not when it doesn't cover it, or is far too coarse or
// too fine.
bool still_good(const Rect& baked, const Rect& seen);
Rect with_rim(const Rect& seen);  // the area to make a picture of: larger than what is seen, so that one can walk or drag the map for a while

}  // namespace MapTerrain
