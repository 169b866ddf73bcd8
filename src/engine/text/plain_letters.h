// Letters that need no font: Hangul put together from its strokes, Latin, digits and some marks. Coarse, but everybody
// can read them; they stand in where a machine has no font with Korean.
#pragma once
#include "core/geometry.h"

#include <vector>

struct Stroke {
	Vec2 from, to;  // in the letter's cell, 0..1 each way, +y down
};

std::vector<Stroke> plain_letter(char32_t letter);  // empty when we can't draw it either
double              plain_width(char32_t letter);   // of its cell, as a share of the height
