// Letters as pictures. Glyphs are drawn on demand into one sheet that any renderer can copy to a texture;
// sizes are pixels, and all places are whole pixels, so the pixel font stays crisp.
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
	// The file may be missing: then the best font of the system that has Hangul takes its place, else letters drawn by ourselves do.
	explicit Font(const std::string& path);
	~Font();

	int smallest = 1;  // smaller sizes count as this one: on a small screen a letter has too few pixels otherwise

	double width(std::string_view text, int size) const;  // of the widest line
	int    line_height(int size) const;
	int    ascent(int size) const;  // from the top of a line to its baseline
	int    advance(char32_t letter, int size) const;

	// outline: how many pixels wider all round; such a glyph is drawn first, below the plain one.
	const Glyph& glyph(char32_t letter, int size, int outline = 0);

	// Line breaks where `width` ends: at blanks, inside words that are too long by themselves.
	void wrap(std::string_view text, int size, double width, std::vector<std::string_view>& lines) const;

	// One byte of cover a pixel. A higher version means that pixels were added; `dropped` that all glyphs are gone
	// and their places are void: draw the frame again.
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
