// Turns letters into pictures. Each one is drawn when it is first needed, into one large sheet that a renderer copies to a
// texture. Sizes and places are whole pixels, so the pixel font stays crisp.
#pragma once
#include "core/rect.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Glyph {
	int x = 0, y = 0, width = 0, height = 0;  // on the sheet; width 0: nothing to draw
	int left = 0, top = 0;                    // from the pen on the baseline to the picture's upper left corner, +y down
};

class Font {
public:
	// `path`: a pixel font. When the file is missing, the system's best font with Hangul is used; when there is none,
	// letters that the game draws itself.
	explicit Font(const std::string& path);
	~Font();

	int smallest = 1;  // a smaller size is drawn as this one: on a small screen a letter would have too few pixels to be read

	double width(std::string_view text, int size) const;  // of the widest line
	int    line_height(int size) const;
	int    ascent(int size) const;  // from the top of a line to its baseline
	int    advance(char32_t letter, int size) const;

	// `outline`: how many pixels the letter is thicker all round. Such a glyph is drawn first, below the plain one.
	const Glyph& glyph(char32_t letter, int size, int outline = 0);

	// Breaks a text into lines that are no wider than `width`: at blanks, and inside a word only when that is too long for
	// a line. A line that was broken loses the dot at its end.
	void wrap(std::string_view text, int size, double width, std::vector<std::string_view>& lines) const;

	// One byte of opacity for each pixel. A higher `version` means that pixels were added. A higher `dropped` means that
	// all glyphs were removed and their places are invalid: draw the frame again.
	struct Sheet {
		int                  width = 0, height = 0;
		std::vector<uint8_t> cover;
		int                  version = 0, dropped = 0;
	};
	const Sheet& sheet() const;

private:
	struct Inside;
	std::unique_ptr<Inside> _in;
};
