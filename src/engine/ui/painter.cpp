#include "engine/ui/painter.h"

#include "core/text.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int   ARC_STEPS = 8;      // a quarter circle at a box's corner is drawn with so many lines; a small one with half as many

// 1 - cos and 1 - sin of each step.
constexpr struct { double x, y; } ARC[ARC_STEPS + 1] = {
	{0, 1}, {0.0192147, 0.8049097}, {0.0761205, 0.6173166}, {0.1685304, 0.4444298}, {0.2928932, 0.2928932},
	{0.4444298, 0.1685304}, {0.6173166, 0.0761205}, {0.8049097, 0.0192147}, {1, 0},
};

constexpr float PLAIN = 0, LETTERS = 1, FIRST_PICTURE = 2;

int hop(double radius) { return radius > 8 ? 1 : 2; }

// Into how many lines a whole circle is cut, so that none is more than a sixth of a pixel off.
double lines_round(double radius) { return PI / std::acos(1 - std::min(1.0, 0.15 / std::max(0.3, radius))); }

Colour faded(const Colour& colour, double share) { return colour.with_alpha(colour.a * share); }

// Where a line bends: the vector from the bend to the corner of the line's edge. `before` and `after` are the normals of
// the two straight parts. So the line is as wide in the bend as elsewhere.
Vec2 miter(Vec2 before, Vec2 after) {
	Vec2   middle = before + after;
	double length = glm::dot(middle, middle);
	return length < 1e-6 ? after : middle * std::min(2.0, 2.0 / length);
}

Vec2 normal(Vec2 from, Vec2 to) {
	Vec2   way    = to - from;
	double length = glm::length(way);
	return length < 1e-9 ? Vec2{0, 0} : Vec2{way.y, -way.x} / length;
}

}  // namespace

void Painter::begin(Font& font, Vec2 device_size, double pixel_scale) {
	_font  = &font;
	_scale = pixel_scale;
	_vertices.clear();
	_indices.clear();
	_batches.clear();
	_saved.clear();
	_now      = {};
	_now.x    = {pixel_scale, 0};
	_now.y    = {0, pixel_scale};
	_now.clip = {{0, 0}, device_size};
}

// ---- state

void Painter::push() { _saved.push_back(_now); }

void Painter::pop() {
	_now = _saved.back();
	_saved.pop_back();
}

void Painter::move(Vec2 by) { _now.at = place(by); }

void Painter::turn(double radians, Vec2 about) {
	if (radians == 0) return;
	double c = std::cos(radians), s = std::sin(radians);
	Vec2   x = _now.x, y = _now.y;
	_now.at  = place(about);
	_now.x   = x * c + y * s;
	_now.y   = y * c - x * s;
	_now.at  = place(-about);
	_now.upright = false;
}

void Painter::zoom(Vec2 factors, Vec2 about) {
	if (factors == Vec2{1}) return;
	_now.at = place(about);
	_now.x *= factors.x;
	_now.y *= factors.y;
	_now.at = place(-about);
	_now.upright = false;
}

void Painter::tint(const Colour& colour) { _now.tint = _now.tint.times(colour); }

double Painter::half_pixel() const { return 0.5 / std::max(1e-6, glm::length(_now.x)); }

void Painter::clip(const Rect& rect) {
	Vec2 across = _now.x * rect.size.x, down = _now.y * rect.size.y;
	Vec2 low    = glm::min(across, Vec2{0}) + glm::min(down, Vec2{0});  // a turned element is clipped by its upright frame
	_now.clip   = _now.clip.common({place(rect.at) + low, glm::abs(across) + glm::abs(down)});
}

bool Painter::visible(const Rect& rect) const {
	if (!_now.upright) return true;
	return !_now.clip.common({place(rect.at), rect.size * _scale}).empty();
}

// ---- triangles

Painter::Batch& Painter::batch() {
	if (_batches.empty() || !(_batches.back().clip == _now.clip)) {
		Batch next;
		next.first = _indices.size();
		next.clip  = _now.clip;
		_batches.push_back(next);
	}
	return _batches.back();
}

float Painter::source_of(const std::shared_ptr<const Texture>& picture) {
	Batch* now  = &batch();
	auto   end  = now->pictures.begin() + now->used;
	auto   have = std::find(now->pictures.begin(), end, picture);
	if (have == end && now->used == PICTURES) {
		Batch next;
		next.first = _indices.size();
		next.clip  = _now.clip;
		_batches.push_back(next);
		now  = &_batches.back();
		have = now->pictures.begin();
	}
	auto place = have - now->pictures.begin();
	if (place == now->used) {
		*have = picture;
		now->used++;
	}
	return FIRST_PICTURE + float(place);
}

uint32_t Painter::corner(Vec2 device, Vec2 uv, const Colour& colour, float source) {
	const Colour& t = _now.tint;
	_vertices.push_back({float(device.x), float(device.y), float(uv.x), float(uv.y), float(colour.r * t.r), float(colour.g * t.g),
	                     float(colour.b * t.b), float(colour.a * t.a), source});
	return uint32_t(_vertices.size() - 1);
}

void Painter::triangle(uint32_t a, uint32_t b, uint32_t c) {
	_indices.push_back(a);
	_indices.push_back(b);
	_indices.push_back(c);
	_batches.back().count += 3;
}

// `at`, `x` and `y` are in device pixels.
void Painter::quad(Vec2 at, Vec2 x, Vec2 y, const Rect& uv, const Colour& colour, float source) {
	batch();
	uint32_t a = corner(at, uv.at, colour, source);
	uint32_t b = corner(at + x, {uv.right(), uv.top()}, colour, source);
	uint32_t c = corner(at + x + y, uv.end(), colour, source);
	uint32_t d = corner(at + y, {uv.left(), uv.bottom()}, colour, source);
	triangle(a, b, c);
	triangle(a, c, d);
}

// ---- boxes

// The outline of a box moved inward by `inset` on each side (outward when negative).
void Painter::round_corners(const Rect& rect, double radius, const Sides& inset, std::vector<Vec2>& out) const {
	out.clear();
	radius   = std::min({radius, rect.size.x / 2, rect.size.y / 2});
	int hops = hop(radius);
	struct { double x, y, in_x, in_y, toward_x, toward_y; } corners[] = {
		{rect.left(), rect.top(), inset.left, inset.top, 1, 1},
		{rect.right(), rect.top(), inset.right, inset.top, -1, 1},
		{rect.right(), rect.bottom(), inset.right, inset.bottom, -1, -1},
		{rect.left(), rect.bottom(), inset.left, inset.bottom, 1, -1},
	};
	for (int i = 0; i < 4; i++) {
		auto&  c  = corners[i];
		double rx = std::max(0.0, radius - c.in_x), ry = std::max(0.0, radius - c.in_y);
		for (int step = 0; step <= ARC_STEPS; step += hops) {
			auto& arc = ARC[i % 2 ? ARC_STEPS - step : step];  // round one corner the arc goes from the upright side to the level one, round the next one back
			out.push_back(place({c.x + c.toward_x * (c.in_x + rx * arc.x), c.y + c.toward_y * (c.in_y + ry * arc.y)}));
		}
	}
}

void Painter::fill_ring(const std::vector<Vec2>& ring, const Colour& colour) {
	batch();
	uint32_t first = uint32_t(_vertices.size());
	for (Vec2 p : ring) corner(p, {0, 0}, colour, PLAIN);
	for (uint32_t i = 2; i < ring.size(); i++) triangle(first, first + i - 1, first + i);
}

void Painter::band(const std::vector<Vec2>& outer, const std::vector<Vec2>& inner, const Colour& out, const Colour& in) {
	batch();
	uint32_t first = uint32_t(_vertices.size()), count = uint32_t(outer.size());
	for (uint32_t i = 0; i < count; i++) {
		corner(outer[i], {0, 0}, out, PLAIN);
		corner(inner[i], {0, 0}, in, PLAIN);
	}
	for (uint32_t i = 0; i < count; i++) {
		uint32_t a = first + 2 * i, b = first + 2 * ((i + 1) % count);
		triangle(a, b, b + 1);
		triangle(a, b + 1, a + 1);
	}
}

void Painter::box(const Rect& rect, const BoxStyle& style) {
	if (rect.empty()) return;
	if (style.shadow.a > 0) box_shadow(rect, style);
	const bool bordered = style.border.a > 0 && style.border_width != Sides{};
	if (style.radius <= 0) {
		rectangle(rect, style.fill);
		if (bordered) square_border(rect, style.border_width, style.border);
	} else {
		if (style.fill.a > 0) round_fill(rect, style.radius, style.fill);
		if (bordered) round_border(rect, style);
	}
}

void Painter::box_shadow(const Rect& rect, const BoxStyle& style) {
	Rect under = rect.moved({0, style.shadow_down});
	round_corners(under, style.radius, 0, _ring);
	fill_ring(_ring, style.shadow);
	double share = 1;
	for (double reach : {0.35, 0.7, 1.0}) {  // falls off quickly at first
		double next = (1 - reach) * (1 - reach);
		round_corners(under, style.radius, -style.shadow_size * reach, _inner);
		band(_inner, _ring, faded(style.shadow, next), faded(style.shadow, share));
		std::swap(_ring, _inner);
		share = next;
	}
}

void Painter::round_fill(const Rect& rect, double radius, const Colour& colour) {
	const double half = half_pixel();
	round_corners(rect, radius, half, _inner);
	fill_ring(_inner, colour);
	round_corners(rect, radius, -half, _ring);
	band(_ring, _inner, faded(colour, 0), colour);
}

void Painter::square_border(const Rect& rect, const Sides& width, const Colour& colour) {
	double inner = rect.size.y - width.top - width.bottom;
	rectangle({rect.at, {rect.size.x, width.top}}, colour);
	rectangle({rect.left(), rect.bottom() - width.bottom, rect.size.x, width.bottom}, colour);
	rectangle({rect.left(), rect.top() + width.top, width.left, inner}, colour);
	rectangle({rect.right() - width.right, rect.top() + width.top, width.right, inner}, colour);
}

// The border is drawn as four lines from outside to inside: transparent, both edges of the border, transparent. A side of
// width 0 fades out along the corner.
void Painter::round_border(const Rect& rect, const BoxStyle& style) {
	const Sides&  w    = style.border_width;
	const double  half = half_pixel();
	std::vector<Vec2>& outside = _ring;
	std::vector<Vec2>& edge    = _inner;
	std::vector<Vec2>& inside  = _more;
	auto each = [&](auto&& f) { return Sides{f(w.left), f(w.top), f(w.right), f(w.bottom)}; };
	round_corners(rect, style.radius, -half, outside);
	round_corners(rect, style.radius, each([&](double v) { return std::min(half, v / 2); }), edge);
	batch();
	uint32_t first = uint32_t(_vertices.size()), count = uint32_t(outside.size());
	uint32_t hops  = uint32_t(hop(std::min({style.radius, rect.size.x / 2, rect.size.y / 2})));
	// 0..1: how visible the border is at this point. A side that is thinner than a pixel is drawn fainter instead, and round
	// a corner one side blends into the next.
	auto     weight = [&](uint32_t i) {
		uint32_t points = ARC_STEPS / hops + 1, corner_number = i / points, step = i % points * hops;
		double   upright = corner_number == 0 || corner_number == 3 ? w.left : w.right;
		double   lying   = corner_number < 2 ? w.top : w.bottom;
		double   share   = double(corner_number % 2 ? ARC_STEPS - step : step) / ARC_STEPS;
		return clamp((upright + (lying - upright) * share) / (2 * half), 0, 1);
	};
	auto ring = [&](const std::vector<Vec2>& points, bool full) {
		for (uint32_t i = 0; i < count; i++) corner(points[i], {0, 0}, faded(style.border, full ? weight(i) : 0), PLAIN);
	};
	ring(outside, false);
	ring(edge, true);
	round_corners(rect, style.radius, each([&](double v) { return std::max(v - half, v / 2); }), inside);
	ring(inside, true);
	round_corners(rect, style.radius, each([&](double v) { return v + half; }), inside);
	ring(inside, false);
	for (uint32_t line = 0; line < 3; line++)
		for (uint32_t i = 0; i < count; i++) {
			uint32_t a = first + line * count + i, b = first + line * count + (i + 1) % count;
			triangle(a, b, b + count);
			triangle(a, b + count, a + count);
		}
}

void Painter::rectangle(const Rect& rect, const Colour& colour) {
	if (rect.empty() || colour.a <= 0) return;
	quad(place(rect.at), _now.x * rect.size.x, _now.y * rect.size.y, {}, colour, PLAIN);
}

void Painter::polygon(const std::vector<Vec2>& points, const Colour& colour) {
	size_t n = points.size();
	if (n < 3) return;
	double area = 0;
	for (size_t i = 0; i < n; i++) area += points[i].x * points[(i + 1) % n].y - points[(i + 1) % n].x * points[i].y;
	double half = area > 0 ? half_pixel() : -half_pixel();
	_ring.clear();
	_inner.clear();
	for (size_t i = 0; i < n; i++) {
		Vec2 before = points[(i + n - 1) % n], here = points[i], after = points[(i + 1) % n];
		Vec2 out    = miter(normal(before, here), normal(here, after)) * half;
		_ring.push_back(place(here + out));
		_inner.push_back(place(here - out));
	}
	fill_ring(_inner, colour);
	band(_ring, _inner, faded(colour, 0), colour);
}

void Painter::disc(Vec2 middle, double radius, const Colour& colour) {
	const double half  = half_pixel();
	const int    lines = std::max(8, int(std::ceil(lines_round(radius))));
	_ring.clear();
	_inner.clear();
	for (int i = 0; i < lines; i++) {
		const Vec2 out{std::cos(TAU * i / lines), std::sin(TAU * i / lines)};
		_ring.push_back(place(middle + out * (radius + half)));
		_inner.push_back(place(middle + out * std::max(0.0, radius - half)));
	}
	fill_ring(_inner, colour);
	band(_ring, _inner, faded(colour, 0), colour);
}

// ---- lines

void Painter::lines(const std::vector<Vec2>& points, double width, const Colour& colour, bool closed) {
	size_t n = points.size();
	if (n < 2) return;
	double half  = half_pixel();
	double full  = clamp(width / (2 * half), 0, 1);  // hairlines get fainter, not thinner
	double solid = std::max(0.0, width / 2 - half), edge = std::max(width / 2, half) + half;
	const struct { double off, share; } rows[] = {{edge, 0}, {solid, full}, {-solid, full}, {-edge, 0}};
	batch();
	uint32_t first = uint32_t(_vertices.size());
	for (size_t i = 0; i < n; i++) {
		Vec2 here   = points[i];
		Vec2 before = i > 0 ? normal(points[i - 1], here) : closed ? normal(points[n - 1], here) : normal(here, points[1]);
		Vec2 after  = i + 1 < n ? normal(here, points[i + 1]) : closed ? normal(here, points[0]) : before;
		Vec2 out    = miter(before, after);
		for (auto& row : rows) corner(place(here + out * row.off), {0, 0}, faded(colour, row.share), PLAIN);
	}
	for (uint32_t i = 0; i + !closed < n; i++)
		for (uint32_t row = 0; row < 3; row++) {
			uint32_t a = first + 4 * i + row, b = first + 4 * uint32_t((i + 1) % n) + row;
			triangle(a, b, b + 1);
			triangle(a, b + 1, a + 1);
		}
}

void Painter::line(Vec2 from, Vec2 to, double width, const Colour& colour) {
	_path.assign({from, to});
	lines(_path, width, colour);
}

void Painter::dashed(Vec2 from, Vec2 to, double width, double dash, const Colour& colour) {
	double length = glm::length(to - from);
	if (length <= 0 || dash <= 0) return;
	Vec2 way = (to - from) / length;
	for (double at = 0; at < length; at += 2 * dash) line(from + way * at, from + way * std::min(length, at + dash), width, colour);
}

void Painter::arc(Vec2 middle, double radius, double from, double to, double width, const Colour& colour) {
	bool   closed = std::abs(to - from) >= TAU - 1e-6;
	int    steps  = std::max(closed ? 8 : 2, int(std::ceil(std::abs(to - from) / TAU * lines_round(radius))));
	_path.clear();
	for (int i = 0; i < steps + !closed; i++) {
		double angle = from + (to - from) * i / steps;
		_path.push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * radius);
	}
	lines(_path, width, colour, closed);
}

// ---- pictures and letters

void Painter::picture(const Rect& rect, const std::shared_ptr<const Texture>& picture, const Colour& tint, bool smooth) {
	this->picture(rect, picture, {0, 0, 1, 1}, tint, smooth);
}

void Painter::picture(const Rect& rect, const std::shared_ptr<const Texture>& picture, const Rect& part, const Colour& tint, bool smooth) {
	if (!picture || rect.empty()) return;
	float source = source_of(picture) + (smooth ? 0.f : 0.5f);
	quad(place(rect.at), _now.x * rect.size.x, _now.y * rect.size.y, part, tint, source);
}

void Painter::disc(Vec2 middle, double radius, const std::shared_ptr<const Texture>& picture, const Rect& part, const Colour& tint) {
	constexpr uint32_t CORNERS = 64;
	if (!picture) return;
	float    source = source_of(picture);
	uint32_t first  = corner(place(middle), part.centre(), tint, source);
	for (uint32_t i = 0; i < CORNERS; i++) {
		Vec2 way{std::cos(TAU * i / CORNERS), std::sin(TAU * i / CORNERS)};
		corner(place(middle + way * radius), part.centre() + way * part.size / 2.0, tint, source);
	}
	for (uint32_t i = 0; i < CORNERS; i++) triangle(first, first + 1 + i, first + 1 + (i + 1) % CORNERS);
}

void Painter::letters(std::string_view text, Vec2 baseline, int size, int outline, const Colour& colour) {
	int    drawn = std::max(1, int(std::lround(std::max(size, _font->smallest) * _scale)));
	int    pen_width = int(std::lround(outline * _scale));
	Vec2   start = _now.upright ? glm::round(place(baseline)) : place(baseline);
	Vec2   x = _now.x / _scale, y = _now.y / _scale;  // one device pixel to the right, and one down
	double pen = 0;
	for (size_t at = 0; at < text.size();) {
		char32_t letter = next_character(text, at);
		Glyph    glyph  = _font->glyph(letter, drawn, pen_width);
		if (glyph.width > 0) {
			Vec2 from{std::round(pen * _scale) + glyph.left, double(glyph.top)};
			quad(start + x * from.x + y * from.y, x * double(glyph.width), y * double(glyph.height),
			     {double(glyph.x), double(glyph.y), double(glyph.width), double(glyph.height)}, colour, LETTERS);
		}
		pen += _font->advance(letter, size);
	}
}

void Painter::line_of_text(std::string_view text, Vec2 baseline, const TextStyle& style) {
	// First the outlines of all letters, then all letters: else each outline would cover part of the letter before it.
	if (style.shadow.a > 0) letters(text, baseline + Vec2{0, style.shadow_down}, style.size, style.outline, style.shadow);
	if (style.outline > 0 && style.outline_colour.a > 0) letters(text, baseline, style.size, style.outline, style.outline_colour);
	letters(text, baseline, style.size, 0, style.colour);
}

void Painter::text(std::string_view text, Vec2 at, const TextStyle& style) {
	double width = _font->width(text, style.size), height = _font->line_height(style.size);
	if (style.align != Align::Start) at.x -= style.align == Align::End ? width : std::floor(width / 2);
	if (style.upright != Align::Start) at.y -= style.upright == Align::End ? height : std::floor(height / 2);
	line_of_text(text, at + Vec2{0, _font->ascent(style.size)}, style);
}
