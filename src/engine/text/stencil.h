// The picture of one letter, and how it is changed before it goes onto the font's sheet.
#pragma once
#include "engine/text/plain_letters.h"

#include <cstdint>

// The opacity of one glyph's pixels, 0..255, and its place relative to the pen on the baseline.
struct Stencil {
	int                  left = 0, top = 0, width = 0, height = 0;
	std::vector<uint8_t> cover;

	Stencil() = default;
	Stencil(int left, int top, int width, int height)
	    : left(left), top(top), width(width), height(height), cover(size_t(width) * size_t(height)) {}
	uint8_t& at(int x, int y) { return cover[size_t(y) * size_t(width) + size_t(x)]; }
	uint8_t  at(int x, int y) const { return cover[size_t(y) * size_t(width) + size_t(x)]; }
	bool     inked(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height && at(x, y) > 127; }
};

// Draws a letter that was made for `grid` pixels at another size: all strokes get the same width, and the gaps between
// them take what is left. So a font made for 12 pixels stays sharp and even at 17. `advance`: px to the next letter at the
// font's own size. All lower case letters get the same height.
Stencil stretched(const Stencil& letter, int grid, int advance, bool lower_case, int size);

Stencil written(const std::vector<Stroke>& strokes, int size, double width);  // with a round pen, standing on the baseline
Stencil outlined(const Stencil& glyph, int pen);                              // gone over with a round pen
