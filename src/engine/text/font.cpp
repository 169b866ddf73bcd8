#include "engine/text/font.h"

#include "core/text.h"
#include "core/warn.h"
#include "engine/text/plain_letters.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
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
constexpr int      ROWS_UP  = 11;  // a pixel font's letters stand in this many rows above the baseline…
constexpr int      LOWER_UP = 8;   // …lower case ones without an upstroke in this many

// Cover of one glyph, 0..255, with its place relative to the pen on the baseline.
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

// One font file.
struct Face {
	std::vector<uint8_t> bytes;
	stbtt_fontinfo       info{};
	double               em     = 1000;  // font units
	double               ascent = 0, descent = 0, gap = 0;  // shares of the em
	int                  grid   = 0;     // a pixel font's own size; 0 for other fonts

	bool open(const std::string& path) {
		std::error_code trouble;
		const auto      size = fs::file_size(path, trouble);
		if (trouble) return false;
		bytes.resize(size);
		std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(size));
		int start = bytes.size() < 12 ? -1 : stbtt_GetFontOffsetForIndex(bytes.data(), 0);
		if (start < 0 || !stbtt_InitFont(&info, bytes.data(), start)) return false;

		int up, down, between;
		stbtt_GetFontVMetrics(&info, &up, &down, &between);
		em      = 1 / double(stbtt_ScaleForMappingEmToPixels(&info, 1));
		ascent  = up / em;
		descent = -down / em;
		gap     = between / em;
		grid    = find_grid();
		return true;
	}

	bool has(char32_t letter) const { return stbtt_FindGlyphIndex(&info, int(letter)) != 0; }

	double advance(char32_t letter) const {  // share of the em
		int width, side;
		stbtt_GetCodepointHMetrics(&info, int(letter), &width, &side);
		return width / em;
	}

	Stencil plain(char32_t letter, int size) const {
		float scale = stbtt_ScaleForMappingEmToPixels(&info, float(size));
		int   left, top, right, bottom;
		stbtt_GetCodepointBitmapBox(&info, int(letter), scale, scale, &left, &top, &right, &bottom);
		Stencil out(left, top, std::max(0, right - left), std::max(0, bottom - top));
		if (!out.cover.empty())
			stbtt_MakeCodepointBitmap(&info, out.cover.data(), out.width, out.height, out.width, scale, scale, int(letter));
		return out;
	}

	// The size at which every pixel of a Hangul syllable is either full or empty.
	int find_grid() const {
		if (!has(SYLLABLE)) return 0;
		for (int size = 7; size <= 16; size++) {
			Stencil test = plain(SYLLABLE, size);
			if (std::all_of(test.cover.begin(), test.cover.end(), [](int c) { return c < 8 || c > 247; })) return size;
		}
		return 0;
	}
};

// How many pixels each line of a pixel font's glyph gets, `total` in all: strokes all the same, free lines the rest.
// So a font drawn for 12 pixels stays sharp and even at 17.
void stretch(const std::vector<bool>& stroke, size_t from, size_t to, int total, int thick, std::vector<int>& out) {
	int count = int(to - from), sum = 0;
	for (size_t i = from; i < to; i++) sum += out[i] = stroke[i] ? thick : 1;

	for (; sum < total; sum++) {  // widen the free line that lags most behind its place
		size_t best  = from;
		double worst = -1e9, at = 0;
		for (size_t i = from; i < to; i++) {
			at += out[i];
			double lag = double(i - from + 1) * total / count - at - out[i] - (stroke[i] ? 1000 : 0);
			if (lag > worst) worst = lag, best = i;
		}
		out[best]++;
	}
	for (; sum > total; sum--) {  // too dense for full strokes: thin the line that runs most ahead
		size_t best  = from;
		double worst = -1e9, at = 0;
		for (size_t i = from; i < to; i++) {
			at += out[i];
			double lead = at - double(i - from + 1) * total / count - (out[i] < 2 ? 1000 : 0);
			if (lead > worst) worst = lead, best = i;
		}
		if (out[best] < 2) return;
		out[best]--;
	}
}

// A line counts as a stroke when three or more pixels follow each other in it.
std::vector<bool> strokes(const Stencil& glyph, int lines, int across, bool upright) {
	std::vector<bool> out(size_t(lines), false);
	for (int line = 0; line < lines; line++)
		for (int i = 0, run = 0; i < across; i++) {
			run = (upright ? glyph.inked(line, i) : glyph.inked(i, line)) ? run + 1 : 0;
			if (run == 3) out[size_t(line)] = true;
		}
	return out;
}

Stencil fitted(const Face& face, char32_t letter, int size) {
	Stencil small = face.plain(letter, face.grid);
	double  zoom  = double(size) / face.grid;
	if (size % face.grid == 0 || small.cover.empty()) {
		int     k = size / face.grid;
		Stencil out(small.left * k, small.top * k, small.width * k, small.height * k);
		for (int y = 0; y < out.height; y++)
			for (int x = 0; x < out.width; x++) out.at(x, y) = small.at(x / k, y / k);
		return out;
	}

	// Move the glyph into its whole cell: all rows above the baseline and some below, all columns up to the next letter.
	int up    = std::max(ROWS_UP, -small.top), down = std::max(0, small.top + small.height);
	int wide  = std::max({1, int(std::lround(face.advance(letter) * face.grid)), small.left + small.width});
	int shift = std::min(0, small.left);
	wide -= shift;
	Stencil cell(0, 0, wide, up + down);
	for (int y = 0; y < small.height; y++)
		for (int x = 0; x < small.width; x++) cell.at(x + small.left - shift, y + small.top + up) = small.at(x, y);

	int              thick = std::max(1, int(std::lround(zoom - 0.1)));
	std::vector<int> rows(size_t(up + down), thick), columns(size_t(wide), thick);
	auto             lying    = strokes(cell, up + down, wide, false);
	int              height   = int(std::lround(up * zoom));
	bool             is_lower = letter >= 'a' && letter <= 'z';
	if (is_lower) {  // so that all of them reach the same height
		int low = int(std::lround(LOWER_UP * zoom));
		stretch(lying, 0, size_t(up - LOWER_UP), height - low, thick, rows);
		stretch(lying, size_t(up - LOWER_UP), size_t(up), low, thick, rows);
	} else {
		stretch(lying, 0, size_t(up), height, thick, rows);
	}
	stretch(strokes(cell, wide, up + down, true), 0, size_t(wide), int(std::lround(wide * zoom)), thick, columns);

	int width = 0, tall = 0;
	for (int c : columns) width += c;
	for (int r : rows) tall += r;
	Stencil out(int(std::lround(shift * zoom)), -height, width, tall);
	for (int row = 0, y = 0; row < up + down; y += rows[size_t(row++)])
		for (int column = 0, x = 0; column < wide; x += columns[size_t(column++)])
			if (cell.inked(column, row))
				for (int dy = 0; dy < rows[size_t(row)]; dy++)
					for (int dx = 0; dx < columns[size_t(column)]; dx++) out.at(x + dx, y + dy) = 255;
	return out;
}

// Drawn with a round pen, standing on the baseline.
Stencil written(const std::vector<Stroke>& strokes, int size, double width) {
	Stencil out(0, -size, std::max(1, int(std::lround(size * width))), size + 1);
	Vec2    cell{out.width, size};
	double  pen = std::max(0.5, size / 24.0);
	for (int y = 0; y < out.height; y++)
		for (int x = 0; x < out.width; x++) {
			double nearest = 1e9;
			for (const Stroke& s : strokes) {
				Vec2   from = s.from * cell, way = s.to * cell - from, off = Vec2{x + 0.5, y + 0.5} - from;
				double share = clamp(glm::dot(off, way) / std::max(glm::dot(way, way), 1e-9), 0, 1);
				nearest = std::min(nearest, glm::length(off - way * share));
			}
			out.at(x, y) = uint8_t(255 * clamp(pen + 0.5 - nearest, 0, 1));
		}
	return out;
}

// The glyph gone over with a round pen.
Stencil outlined(const Stencil& glyph, int pen) {
	if (glyph.cover.empty()) return glyph;
	double  reach = pen / 2.0;
	int     pad   = int(std::ceil(reach));
	Stencil out(glyph.left - pad, glyph.top - pad, glyph.width + 2 * pad, glyph.height + 2 * pad);

	constexpr int    FAR = 1 << 12;
	std::vector<int> beside(out.cover.size(), FAR);  // distance to the ink in the same row
	for (int y = 0; y < glyph.height; y++) {
		int* row = &beside[size_t(y + pad) * size_t(out.width)];
		for (int x = 0, last = -FAR; x < out.width; x++) {
			if (glyph.inked(x - pad, y)) last = x;
			row[x] = std::min(FAR, x - last);
		}
		for (int x = out.width - 1, last = 2 * FAR; x >= 0; x--) {
			if (glyph.inked(x - pad, y)) last = x;
			row[x] = std::min(row[x], last - x);
		}
	}
	for (int y = 0; y < out.height; y++)
		for (int x = 0; x < out.width; x++) {
			int nearest = FAR * FAR;
			for (int dy = std::max(-pad, -y); dy <= std::min(pad, out.height - 1 - y); dy++) {
				int dx  = beside[size_t(y + dy) * size_t(out.width) + size_t(x)];
				nearest = std::min(nearest, dx * dx + dy * dy);
			}
			out.at(x, y) = uint8_t(255 * std::clamp(reach + 0.5 - std::sqrt(double(nearest)), 0.0, 1.0));
		}
	for (int y = 0; y < glyph.height; y++)  // soft edges of the letter itself
		for (int x = 0; x < glyph.width; x++) out.at(x + pad, y + pad) = std::max(out.at(x + pad, y + pad), glyph.at(x, y));
	return out;
}

std::vector<std::string> system_fonts() {
	std::vector<std::string> files;
	const char* home = std::getenv("HOME");
	std::string own  = home ? home : "";
	for (const std::string& folder : {std::string("/usr/share/fonts"), std::string("/usr/local/share/fonts"), own + "/.fonts",
	                                  own + "/.local/share/fonts", std::string("/system/fonts"), std::string("/Library/Fonts"),
	                                  std::string("/System/Library/Fonts"), std::string("C:/Windows/Fonts")}) {
		std::error_code trouble;
		fs::recursive_directory_iterator at(folder, fs::directory_options::skip_permission_denied, trouble), end;
		for (; !trouble && at != end; at.increment(trouble)) {
			std::string kind = lower(at->path().extension().string());
			if (kind == ".ttf" || kind == ".otf" || kind == ".ttc") files.push_back(at->path().string());
		}
	}
	// Upright, plain and without serifs first; the order of a folder is chance.
	auto rank = [](const std::string& path) {
		std::string name = lower(fs::path(path).filename().string());
		int bad = 0;
		for (auto part : {"italic", "oblique", "bold", "serif", "mono", "light", "thin", "condensed"}) bad += contains(name, part);
		return bad;
	};
	std::sort(files.begin(), files.end());
	std::stable_sort(files.begin(), files.end(), [&](auto& a, auto& b) { return rank(a) < rank(b); });
	return files;
}

}  // namespace

struct Font::Inside {
	std::vector<std::unique_ptr<Face>> faces;  // the game's own first, then those of the system that had to help out
	std::vector<std::string>           others;
	size_t                             next_other = 0;
	bool                               searched   = false;

	std::unordered_map<char32_t, Face*>  face_of;
	std::unordered_map<uint64_t, Glyph>  glyphs;
	std::unordered_map<uint64_t, int>    advances;
	Sheet                                sheet;
	int                                  shelf_x = 1, shelf_y = 1, shelf_height = 0;

	static uint64_t key(char32_t letter, int size, int outline) { return uint64_t(letter) << 32 | uint64_t(size) << 16 | uint64_t(outline); }

	// Null when no font at all has the letter.
	Face* face(char32_t letter) {
		auto found = face_of.find(letter);
		if (found != face_of.end()) return found->second;
		for (auto& face : faces)
			if (face->has(letter)) return face_of[letter] = face.get();
		if (!searched) others = system_fonts(), searched = true;
		while (next_other < others.size()) {
			auto other = std::make_unique<Face>();
			if (!other->open(others[next_other++]) || !other->has(letter)) continue;
			faces.push_back(std::move(other));
			return face_of[letter] = faces.back().get();
		}
		return face_of[letter] = nullptr;
	}

	// A pixel font is never drawn smaller than it was made.
	static int drawn_size(const Face& face, int size) { return std::max(size, std::max(1, face.grid)); }

	Stencil draw(char32_t letter, int size) {
		if (letter <= ' ' || letter == 0xA0 || letter == 0x3000) return {};
		Face* from = face(letter);
		if (!from) {
			auto strokes = plain_letter(letter);
			if (!strokes.empty()) return written(strokes, std::max(size, 12), plain_width(letter));
			// A box says that something is missing.
			int     side = std::max(5, size * 3 / 4);
			Stencil box(1, -side, side - 1, side);
			for (int y = 0; y < box.height; y++)
				for (int x = 0; x < box.width; x++)
					if (!x || !y || x == box.width - 1 || y == box.height - 1) box.at(x, y) = 255;
			return box;
		}
		size = drawn_size(*from, size);
		return from->grid ? fitted(*from, letter, size) : from->plain(letter, size);
	}

	Glyph store(const Stencil& glyph) {
		Glyph out{0, 0, glyph.width, glyph.height, glyph.left, glyph.top};
		if (glyph.cover.empty()) return {};
		if (shelf_x + glyph.width + 1 > sheet.width) shelf_x = 1, shelf_y += shelf_height + 1, shelf_height = 0;
		while (shelf_y + glyph.height + 1 > sheet.height) {
			if (sheet.height >= 2048) {  // start anew; whoever holds glyphs sees it by `dropped`
				glyphs.clear();
				std::fill(sheet.cover.begin(), sheet.cover.end(), uint8_t(0));
				shelf_x = shelf_y = 1, shelf_height = 0;
				sheet.dropped++;
				break;
			}
			sheet.height *= 2;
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
	auto own = std::make_unique<Face>();
	if (own->open(path)) _in->faces.push_back(std::move(own));
	else warn("%s: no font there, looking for one of the system", path);
	if (!_in->face(SYLLABLE)) warn("no font of this system has Korean letters: they are drawn stroke by stroke");
}

Font::~Font() = default;

const Font::Sheet& Font::sheet() const { return _in->sheet; }

int Font::advance(char32_t letter, int size) const {
	if (letter < ' ') return 0;
	size = std::max(size, smallest);
	auto [at, is_new] = _in->advances.try_emplace(Inside::key(letter, size, 0), 0);
	if (is_new) {
		Face*  face  = _in->face(letter);
		double width = face ? face->advance(letter) * Inside::drawn_size(*face, size) : plain_width(letter) * std::max(size, 12);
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
int Font::ascent(int size) const {
	int letter = int(std::lround(std::max({size, smallest, 12}) * 11 / 12.0));
	return letter + (line_height(size) - letter) / 2;
}

const Glyph& Font::glyph(char32_t letter, int size, int outline) {
	uint64_t key   = Inside::key(letter, size, outline);
	auto     found = _in->glyphs.find(key);
	if (found != _in->glyphs.end()) return found->second;

	Stencil picture = _in->draw(letter, size);
	Glyph   glyph   = _in->store(outline > 0 ? outlined(picture, outline) : picture);
	return _in->glyphs[key] = glyph;
}

void Font::wrap(std::string_view text, int size, double width, std::vector<std::string_view>& lines) const {
	lines.clear();
	size_t begin = 0, blank = std::string_view::npos;  // of this line; its last blank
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
		if (letter == ' ') blank = here, used_at_blank = used + step;
		else if (used + step > width && here > begin) {
			size_t end = blank == std::string_view::npos ? here : blank;
			lines.push_back(text.substr(begin, end - begin));
			begin = blank == std::string_view::npos ? here : blank + 1;
			used  = blank == std::string_view::npos ? 0 : used - used_at_blank;
			blank = std::string_view::npos;
		}
		used += step;
	}
	lines.push_back(text.substr(begin));
}
