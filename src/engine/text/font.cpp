/*
 * Letters become pictures on one shared sheet here, each at its first use. `glyph` looks in a
 * cache by letter, size and outline; on a miss it has the letter drawn by a font, from plain
 * strokes or as a box, thickens it if asked, and packs it onto the sheet. `advance` keeps a cache
 * of its own, and `width` and `wrap` add up its results. Measuring and drawing both pick the font
 * through `Inside::face`, so a letter is measured by the font that draws it. Filling the sheet
 * empties the glyph cache, which makes kept glyphs invalid.
 */
#include "engine/text/font.h"

#include "core/safe_file.h"
#include "core/text.h"
#include "core/warn.h"
#include "engine/text/pixel_font.h"
#include "engine/text/plain_letters.h"
#include "engine/text/stencil.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <unordered_map>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#define STBTT_STATIC
#define STB_TRUETYPE_IMPLEMENTATION
#include <stb/stb_truetype.h>
#pragma GCC diagnostic pop

namespace fs = std::filesystem;

namespace {

constexpr char32_t SYLLABLE = U'한';

// The letters of one file.
class Face {
public:
	virtual ~Face() = default;
	virtual bool    has(char32_t letter) const = 0;
	virtual double  advance(char32_t letter, int size) const = 0;  // px
	virtual Stencil draw(char32_t letter, int size) const = 0;
};

class OutlineFace : public Face {
public:
	bool open(const std::string& path) {
		// `_info` keeps pointing into these bytes, so they must stay unchanged and in place as
		// long as the face is used.
		_bytes    = SafeFile::load(path).value_or("");
		// The header of such a file takes 12 bytes, so a shorter one is refused before it is read.
		// Index 0 picks the first font of a .ttc collection.
		int start = _bytes.size() < 12 ? -1 : stbtt_GetFontOffsetForIndex(bytes(), 0);
		return start >= 0 && stbtt_InitFont(&_info, bytes(), start);
	}
	// Glyph 0 is the picture for "missing", so it counts as not having the letter.
	bool   has(char32_t letter) const override { return stbtt_FindGlyphIndex(&_info, int(letter)) != 0; }
	double advance(char32_t letter, int size) const override {
		int width, side;
		stbtt_GetCodepointHMetrics(&_info, int(letter), &width, &side);
		return width * double(scale(size));
	}
	Stencil draw(char32_t letter, int size) const override {
		int left, top, right, bottom;
		stbtt_GetCodepointBitmapBox(&_info, int(letter), scale(size), scale(size), &left, &top, &right, &bottom);
		Stencil out(left, top, std::max(0, right - left), std::max(0, bottom - top));
		if (!out.cover.empty())
			stbtt_MakeCodepointBitmap(&_info, out.cover.data(), out.width, out.height, out.width, scale(size), scale(size), int(letter));
		return out;
	}

private:
	std::string    _bytes;
	stbtt_fontinfo _info{};

	const uint8_t* bytes() const { return reinterpret_cast<const uint8_t*>(_bytes.data()); }
	// `size` is the em square, not the height from ascent to descent.
	float          scale(int size) const { return stbtt_ScaleForMappingEmToPixels(&_info, float(size)); }
};

class PixelFace : public Face {  // never drawn smaller than it was made for
public:
	bool   open(const std::string& path) { return _font.open(path); }
	bool   has(char32_t letter) const override { return _font.find(letter); }
	// `find` gives null for an unknown letter, so `has` must have said yes before; `Inside::face`
	// sees to that. In a font made for 12 px, an advance of 6 becomes 8.5 at size 17, and stays 6
	// at size 10.
	double advance(char32_t letter, int size) const override { return double(_font.find(letter)->advance) * std::max(size, _font.size()) / _font.size(); }
	Stencil draw(char32_t letter, int size) const override {
		const PixelFont::Letter& from = *_font.find(letter);
		const bool lower = letter >= 'a' && letter <= 'z';
		return stretched(_font.draw(from), _font.size(), from.advance, lower, std::max(size, _font.size()));
	}

private:
	PixelFont _font;
};

std::vector<std::string> system_fonts() {
	std::vector<std::string> files;
	const char* home = std::getenv("HOME");
	std::string own  = home ? home : "";
	for (const std::string& folder : {std::string("/usr/share/fonts"), std::string("/usr/local/share/fonts"), own + "/.fonts",
	                                  own + "/.local/share/fonts", std::string("/system/fonts"), std::string("/Library/Fonts"),
	                                  std::string("/System/Library/Fonts"), std::string("C:/Windows/Fonts")}) {
		// With an error code instead of exceptions, a folder that doesn't exist is passed over,
		// and trouble on the way ends only that folder.
		std::error_code trouble;
		fs::recursive_directory_iterator at(folder, fs::directory_options::skip_permission_denied, trouble), end;
		for (; !trouble && at != end; at.increment(trouble)) {
			std::string kind = lower(at->path().extension().string());
			if (kind == ".ttf" || kind == ".otf" || kind == ".ttc") files.push_back(at->path().string());
		}
	}
	// Upright, plain and without serifs first; the order of a folder is chance.
	auto rank = [](const std::string& path) {
		// Each word found in the file name costs a point: "sample-bolditalic.ttf" gets 2 and comes
		// after "sample.ttf" with 0.
		std::string name = lower(fs::path(path).filename().string());
		int bad = 0;
		for (auto part : {"italic", "oblique", "bold", "serif", "mono", "light", "thin", "condensed"}) bad += contains(name, part);
		return bad;
	};
	std::sort(files.begin(), files.end());
	// Being stable, this keeps files of equal rank in the order of their paths, so the same files
	// give the same choice on each run.
	std::stable_sort(files.begin(), files.end(), [&](auto& a, auto& b) { return rank(a) < rank(b); });
	return files;
}

}  // namespace

// `face_of` points at faces owned by `faces`. That list only grows, and each face has its own
// allocation, so the pointers survive when the list moves.
struct Font::Inside {
	std::vector<std::unique_ptr<Face>> faces;  // first the game's own font, then fonts of the system for letters that it lacks
	std::vector<std::string>           others;
	size_t                             next_other = 0;
	bool                               searched   = false;

	std::unordered_map<char32_t, Face*>  face_of;
	std::unordered_map<uint64_t, Glyph>  glyphs;
	std::unordered_map<uint64_t, int>    advances;
	Sheet                                sheet;
	int                                  shelf_x = 1, shelf_y = 1, shelf_height = 0;

	// Letter, size and outline sit side by side in 64 bits. Size and outline must each lie in
	// 0..65535, or they would spill into their neighbour and two glyphs would share a key.
	static uint64_t key(char32_t letter, int size, int outline) { return uint64_t(letter) << 32 | uint64_t(size) << 16 | uint64_t(outline); }

	// Null when no font at all has the letter.
	Face* face(char32_t letter) {
		auto found = face_of.find(letter);
		if (found != face_of.end()) return found->second;
		for (auto& face : faces)
			if (face->has(letter)) return face_of[letter] = face.get();
		if (!searched) others = system_fonts(), searched = true;
		while (next_other < others.size()) {
			auto other = std::make_unique<OutlineFace>();
			if (!other->open(others[next_other++]) || !other->has(letter)) continue;
			faces.push_back(std::move(other));
			return face_of[letter] = faces.back().get();
		}
		// A failure is remembered too, so a letter that is nowhere costs the search only once.
		return face_of[letter] = nullptr;
	}

	Stencil draw(char32_t letter, int size) {
		if (letter <= ' ' || letter == 0xA0 || letter == 0x3000) return {};
		Face* from = face(letter);
		if (!from) {
			auto strokes = plain_letter(letter);
			// The floor of 12 px is the same as in `Font::advance`; change both together, or
			// pictures and widths no longer match.
			if (!strokes.empty()) return written(strokes, std::max(size, 12), plain_width(letter));
			// A letter that no font has becomes a box.
			int     side = std::max(5, size * 3 / 4);
			// At size 12 the side is 9: a frame 8 wide and 9 high, one pixel right of the pen and
			// standing on the baseline.
			Stencil box(1, -side, side - 1, side);
			for (int y = 0; y < box.height; y++)
				for (int x = 0; x < box.width; x++)
					if (!x || !y || x == box.width - 1 || y == box.height - 1) box.at(x, y) = 255;
			return box;
		}
		return from->draw(letter, size);
	}

	// Glyphs fill shelves from left to right; a new shelf begins below the tallest glyph of the
	// last one. One blank pixel stays between neighbours.
	Glyph store(const Stencil& glyph) {
		Glyph out{0, 0, glyph.width, glyph.height, glyph.left, glyph.top};
		if (glyph.cover.empty()) return {};
		if (shelf_x + glyph.width + 1 > sheet.width) shelf_x = 1, shelf_y += shelf_height + 1, shelf_height = 0;
		while (shelf_y + glyph.height + 1 > sheet.height) {
			if (sheet.height >= 2048) {  // the sheet is full: it is emptied, and letters are drawn anew when they are needed. `dropped` tells code that has kept glyphs that they are no longer valid
				// `advances` may stay, since widths don't depend on places on the sheet.
				glyphs.clear();
				std::fill(sheet.cover.begin(), sheet.cover.end(), uint8_t(0));
				shelf_x = shelf_y = 1, shelf_height = 0;
				sheet.dropped++;
				break;
			}
			sheet.height *= 2;
			// The width stays the same, so new rows are only added below, and places already given
			// out remain valid.
			sheet.cover.resize(size_t(sheet.width) * size_t(sheet.height));
		}
		out.x = shelf_x, out.y = shelf_y;
		for (int y = 0; y < glyph.height; y++)
			std::copy_n(&glyph.cover[size_t(y) * size_t(glyph.width)], glyph.width,
			            &sheet.cover[size_t(out.y + y) * size_t(sheet.width) + size_t(out.x)]);
		shelf_x += glyph.width + 1;
		shelf_height = std::max(shelf_height, glyph.height);
		sheet.version++;
		return out;
	}
};

Font::Font(const std::string& path) : _in(std::make_unique<Inside>()) {
	_in->sheet.width  = 1024;
	_in->sheet.height = 256;
	_in->sheet.cover.resize(1024 * 256);
	auto own = std::make_unique<PixelFace>();
	if (own->open(path)) _in->faces.push_back(std::move(own));
	else warn("%s: no font there, looking for one of the system", path);
	// Asking now brings the warning at the start. A pixel font that opened has this syllable, so
	// the system's fonts are searched here only when it failed.
	if (!_in->face(SYLLABLE)) warn("no font of this system has Korean letters: they are drawn stroke by stroke");
}

// Must stand where `Inside` is complete, since the `unique_ptr` deletes it.
Font::~Font() = default;

const Font::Sheet& Font::sheet() const { return _in->sheet; }

int Font::advance(char32_t letter, int size) const {
	if (letter < ' ') return 0;
	size = std::max(size, smallest);
	// The key holds the size after `smallest` was applied, so widths stay right when `smallest`
	// changes later.
	auto [at, is_new] = _in->advances.try_emplace(Inside::key(letter, size, 0), 0);
	if (is_new) {
		Face*  face  = _in->face(letter);
		double width = face ? face->advance(letter, size) : plain_width(letter) * std::max(size, 12);
		at->second   = int(std::lround(width));
	}
	return at->second;
}

double Font::width(std::string_view text, int size) const {
	int widest = 0, line = 0;
	for (size_t at = 0; at < text.size();) {
		char32_t letter = next_character(text, at);
		line   = letter == '\n' ? 0 : line + advance(letter, size);
		widest = std::max(widest, line);
	}
	return widest;
}

// Four thirds of the size leave room for outlines; the letters stand in the middle of it.
int Font::line_height(int size) const { return int(std::lround(std::max({size, smallest, 12}) * 4 / 3.0)); }
// At size 12 the letter takes 11 of 16 px; half of the other 5, rounded down, goes above it, so
// the baseline is at 13.
int Font::ascent(int size) const {
	int letter = int(std::lround(std::max({size, smallest, 12}) * 11 / 12.0));
	return letter + (line_height(size) - letter) / 2;
}

// The reference holds until the sheet is emptied, which a later call for a new glyph can do;
// compare `dropped` before using kept ones.
const Glyph& Font::glyph(char32_t letter, int size, int outline) {
	uint64_t key   = Inside::key(letter, size, outline);
	auto     found = _in->glyphs.find(key);
	if (found != _in->glyphs.end()) return found->second;

	Stencil picture = _in->draw(letter, size);
	Glyph   glyph   = _in->store(outline > 0 ? outlined(picture, outline) : picture);
	// Entered only after `store`, which may clear this map.
	return _in->glyphs[key] = glyph;
}

// "가방  ·" → "가방": the dot parts two things in one line, and at its end there is nothing more to part.
static std::string_view without_last_dot(std::string_view line) {
	// Goes round until nothing more is cut, as blanks may stand before and behind the dot.
	for (bool cut = true; cut;) {
		cut = false;
		for (std::string_view end : {" ", "\u00a0", "·"})
			if (line.ends_with(end)) line.remove_suffix(end.size()), cut = true;
	}
	return line;
}

// The lines are views into `text`, which must outlive them. An empty text gives one empty line,
// and so does whatever follows a final '\n'.
void Font::wrap(std::string_view text, int size, double width, std::vector<std::string_view>& lines) const {
	lines.clear();
	size_t begin = 0, blank = std::string_view::npos;  // where this line begins, and where its last blank is
	double used = 0, used_at_blank = 0;
	for (size_t at = 0; at < text.size();) {
		size_t   here   = at;
		char32_t letter = next_character(text, at);
		if (letter == '\n') {
			lines.push_back(text.substr(begin, here - begin));
			begin = at, blank = std::string_view::npos, used = 0;
			continue;
		}
		double step = advance(letter, size);
		// A blank never breaks a line itself. `here > begin` below puts at least one letter on
		// each line, even one wider than `width`.
		if (letter == ' ') blank = here, used_at_blank = used + step;
		else if (used + step > width && here > begin) {
			size_t end = blank == std::string_view::npos ? here : blank;
			lines.push_back(without_last_dot(text.substr(begin, end - begin)));
			begin = blank == std::string_view::npos ? here : blank + 1;
			// What stood behind the blank moves to the new line. With 10 px for each character and
			// a width of 50, "ab cdef" breaks at "e": 50 used, less 30 up to and including the
			// blank, leaves 20 for "cd".
			used  = blank == std::string_view::npos ? 0 : used - used_at_blank;
			blank = std::string_view::npos;
		}
		used += step;
	}
	lines.push_back(text.substr(begin));
}
