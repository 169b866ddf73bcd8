// The game's own font: letters made of pixels, written down as text (BDF). Packed, it takes a third of the bytes that
// outlines of the same letters need, and a browser fetches it before the game can start.
#pragma once
#include "engine/text/stencil.h"

#include <string>
#include <string_view>
#include <vector>

class PixelFont {
public:
	struct Letter {
		char32_t code    = 0;
		int      advance = 0;                                 // px to the next letter
		int      width = 0, height = 0, left = 0, bottom = 0;  // px; from the pen on the baseline, +y up
		size_t   rows = 0;                                    // where its pixels begin: a line of hexadecimal digits for each row
	};

	bool open(const std::string& path);  // false when nothing can be read there, or no letter

	int           size() const { return _size; }        // px; what it was made for: a Hangul syllable is as wide
	const Letter* find(char32_t letter) const;          // null when it lacks that letter
	Stencil       draw(const Letter& letter) const;     // at its own size

private:
	std::string         _text;
	std::vector<Letter> _letters;  // by code
	int                 _size = 0;
};
