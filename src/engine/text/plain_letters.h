// Letters that need no font: Hangul is put together from strokes, with Latin letters, digits and some marks. They look
// coarse, but can be read; they are used where a machine has no font with Korean.
#pragma once
#include "core/geometry.h"

#include <vector>

struct Stroke {
	Vec2 from, to;  // in the letter's cell, 0..1 each way, +y down
};

std::vector<Stroke> plain_letter(char32_t letter);  // empty for a letter that can't be drawn like this either
double              plain_width(char32_t letter);   // width of its cell, as a share of its height
