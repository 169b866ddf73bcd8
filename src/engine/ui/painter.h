// Draws in pixels, counted from an element's upper left corner, with +y down. Everything is collected, and sent to the
// screen in few calls.
#pragma once
#include "core/colour.h"
#include "core/rect.h"
#include "engine/scene/texture.h"
#include "engine/text/font.h"
#include "engine/ui/style.h"

#include <array>
#include <string_view>
#include <vector>

class Painter {
public:
	// ---- shapes
	void box(const Rect& rect, const BoxStyle& style);
	void rectangle(const Rect& rect, const Colour& colour);
	void polygon(const std::vector<Vec2>& points, const Colour& colour);  // convex, either way round
	void disc(Vec2 middle, double radius, const Colour& colour);

	// ---- lines; the width lies half on either side
	void line(Vec2 from, Vec2 to, double width, const Colour& colour);
	void dashed(Vec2 from, Vec2 to, double width, double dash, const Colour& colour);  // gaps as long as the dashes
	void lines(const std::vector<Vec2>& points, double width, const Colour& colour, bool closed = false);
	void arc(Vec2 middle, double radius, double from, double to, double width, const Colour& colour);  // radians, clockwise from +x
	void circle(Vec2 middle, double radius, double width, const Colour& colour) { arc(middle, radius, 0, TAU, width, colour); }

	// ---- pictures and letters
	void picture(const Rect& rect, const std::shared_ptr<const Texture>& picture, const Colour& tint = {}, bool smooth = true);
	void picture(const Rect& rect, const std::shared_ptr<const Texture>& picture, const Rect& part, const Colour& tint, bool smooth);
	void disc(Vec2 middle, double radius, const std::shared_ptr<const Texture>& picture, const Rect& part, const Colour& tint = {});
	void line_of_text(std::string_view text, Vec2 baseline, const TextStyle& style);   // one line of text, from its left end
	void text(std::string_view text, Vec2 at, const TextStyle& style);                 // one line; `at` is aligned as the style says

	// ---- moved, turned, tinted and clipped: until the matching pop
	void push();
	void pop();
	void move(Vec2 by);
	void turn(double radians, Vec2 about = {0, 0});
	void zoom(double factor, Vec2 about = {0, 0}) { zoom(Vec2{factor}, about); }
	void zoom(Vec2 factors, Vec2 about = {0, 0});  // across and upright
	void tint(const Colour& colour);
	void clip(const Rect& rect);
	bool visible(const Rect& rect) const;  // false when it would be outside of the clipped area

	// ---- for the one who draws it all
	static constexpr int PICTURES = 7;  // pictures in one draw call, beside the letters

	struct Vertex {
		float x, y, u, v;      // device pixels; 0..1 on the picture
		float r, g, b, a;
		float source;          // 0 plain colour, 1 letters, 2.. a picture; + 0.5: its pixels stay squares
	};
	struct Batch {
		size_t first = 0, count = 0;  // indices
		Rect   clip;                  // device pixels
		std::array<std::shared_ptr<const Texture>, PICTURES> pictures;
		int    used = 0;
	};

	void begin(Font& font, Vec2 device_size, double pixel_scale);
	const std::vector<Vertex>&   vertices() const { return _vertices; }
	const std::vector<uint32_t>& indices() const { return _indices; }
	const std::vector<Batch>&    batches() const { return _batches; }
	Font& font() const { return *_font; }

private:
	struct State {
		Vec2   x{1, 0}, y{0, 1}, at{0, 0};  // where our axes and corner lie on the device
		Colour tint;
		Rect   clip;
		bool   upright = true;              // neither turned nor zoomed: letters stand on whole pixels
	};
	State               _now;
	std::vector<State>  _saved;
	Font*               _font  = nullptr;
	double              _scale = 1;
	std::vector<Vertex>   _vertices;
	std::vector<uint32_t> _indices;
	std::vector<Batch>    _batches;
	std::vector<Vec2>     _ring, _inner, _more, _path;  // reused

	Vec2     place(Vec2 p) const { return _now.x * p.x + _now.y * p.y + _now.at; }
	uint32_t corner(Vec2 device, Vec2 uv, const Colour& colour, float source);
	void     triangle(uint32_t a, uint32_t b, uint32_t c);
	void     quad(Vec2 at, Vec2 x, Vec2 y, const Rect& uv, const Colour& colour, float source);
	void     letters(std::string_view text, Vec2 baseline, int size, int outline, const Colour& colour);
	double   half_pixel() const;  // half a pixel of the device, in the units of this painter: edges fade over one whole pixel
	void     box_shadow(const Rect& rect, const BoxStyle& style);
	void     round_fill(const Rect& rect, double radius, const Colour& colour);
	void     round_border(const Rect& rect, const BoxStyle& style);
	void     square_border(const Rect& rect, const Sides& width, const Colour& colour);
	void     round_corners(const Rect& rect, double radius, const Sides& inset, std::vector<Vec2>& out) const;
	void     fill_ring(const std::vector<Vec2>& ring, const Colour& colour);
	void     band(const std::vector<Vec2>& outer, const std::vector<Vec2>& inner, const Colour& out, const Colour& in);
	Batch&   batch();
	float    source_of(const std::shared_ptr<const Texture>& picture);
};
