#include "engine/text/stencil.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int ROWS_UP  = 11;  // a pixel font's letters stand in this many rows above the baseline…
constexpr int LOWER_UP = 8;   // …and lower case ones without an upstroke (a, c, e) in this many

// How many pixels each line of the letter gets, `total` in all.
void stretch(const std::vector<bool>& stroke, size_t from, size_t to, int total, int thick, std::vector<int>& out) {
	int count = int(to - from), sum = 0;
	for (size_t i = from; i < to; i++) sum += out[i] = stroke[i] ? thick : 1;

	auto line_with_most = [&](auto measure) {
		size_t best = from;
		double most = -1e9, at = 0;
		for (size_t i = from; i < to; i++) {
			at += out[i];
			double here = measure(i, at - double(i - from + 1) * total / count);  // how many pixels all lines up to this one are ahead of their place
			if (here > most) most = here, best = i;
		}
		return best;
	};
	for (; sum < total; sum++)  // widen the free line that lags most behind
		out[line_with_most([&](size_t i, double ahead) { return -ahead - out[i] - (stroke[i] ? 1000 : 0); })]++;
	for (; sum > total; sum--) {  // too many strokes to give each its full width: the line that is farthest ahead of its place loses a pixel, until all fit
		size_t line = line_with_most([&](size_t i, double ahead) { return ahead - (out[i] < 2 ? 1000 : 0); });
		if (out[line] < 2) return;
		out[line]--;
	}
}

// Which lines of pixels belong to a stroke: those in which at least three pixels stand side by side.
std::vector<bool> strokes(const Stencil& glyph, int lines, int across, bool upright) {
	std::vector<bool> out(size_t(lines), false);
	for (int line = 0; line < lines; line++)
		for (int i = 0, run = 0; i < across; i++) {
			run = (upright ? glyph.inked(line, i) : glyph.inked(i, line)) ? run + 1 : 0;
			if (run == 3) out[size_t(line)] = true;
		}
	return out;
}

}  // namespace

Stencil stretched(const Stencil& small, int grid, int advance, bool lower_case, int size) {
	double zoom = double(size) / grid;
	if (size % grid == 0 || small.cover.empty()) {
		int     k = size / grid;
		Stencil out(small.left * k, small.top * k, small.width * k, small.height * k);
		for (int y = 0; y < out.height; y++)
			for (int x = 0; x < out.width; x++) out.at(x, y) = small.at(x / k, y / k);
		return out;
	}

	// Move the glyph into its whole cell: all rows above the baseline and some below, all columns up to the next letter.
	int up    = std::max(ROWS_UP, -small.top), down = std::max(0, small.top + small.height);
	int wide  = std::max({1, advance, small.left + small.width});
	int shift = std::min(0, small.left);
	wide -= shift;
	Stencil cell(0, 0, wide, up + down);
	for (int y = 0; y < small.height; y++)
		for (int x = 0; x < small.width; x++) cell.at(x + small.left - shift, y + small.top + up) = small.at(x, y);

	int              thick = std::max(1, int(std::lround(zoom - 0.1)));
	std::vector<int> rows(size_t(up + down), thick), columns(size_t(wide), thick);
	auto             lying    = strokes(cell, up + down, wide, false);
	int              height   = int(std::lround(up * zoom));
	if (lower_case) {  // so that all of them reach the same height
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

Stencil outlined(const Stencil& glyph, int pen) {
	if (glyph.cover.empty()) return {};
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
