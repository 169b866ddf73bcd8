// The pieces of item props: a table for each kind, and more where items of a kind are different things.
#pragma once
#include "models/bricks/pieces.h"

// An item gets the first row of its kind that has one of its words in the item's id. Rows without words are for all other
// items of the kind.
struct PropShape {
	std::string_view       kind;
	const char*            words;
	std::span<const Piece> pieces;
	Colour                 colour{0, 0, 0, 0};  // with alpha: instead of what the item's id says
	double                 lean = 0;            // ° toward the front, for flat things
};
const PropShape& prop_shape(std::string_view kind, const std::string& id);  // a chunk when nothing fits
