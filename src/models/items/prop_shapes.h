// The pieces of item props: a table for each kind, and more where items of a kind are different things.
#pragma once
#include "models/bricks/pieces.h"

// Of a kind the first row counts that has one of its words anywhere in the item's id; those without words share the rest.
struct PropShape {
	std::string_view       kind;
	const char*            words;
	std::span<const Piece> pieces;
	Colour                 colour{0, 0, 0, 0};  // with alpha: instead of what the item's id says
	double                 lean = 0;            // ° toward the front, for flat things
};
const PropShape& prop_shape(std::string_view kind, const std::string& id);  // a chunk when nothing fits
