// The form of the small icons, 16 by 16 pixels. To make one, copy a picture of thing_art.h or sign_art.h and paint it over.
//   X base colour   o lighter   # darker
//   a accent        A lighter   d darker
//   w nearly white  k nearly black   . nothing
#pragma once
#include "core/colour.h"

struct GlyphArt {
	const char* kind;
	Colour      colour, accent;
	const char* rows[16];
};
