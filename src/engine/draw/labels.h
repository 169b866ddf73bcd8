// Texts in the world. They are drawn on top of the finished picture in the window's own resolution, so letters stay sharp
// even when the world is drawn smaller. Texts that things may hide are compared with the depth of the world.
#pragma once
#include "core/rect.h"
#include "engine/draw/gather.h"
#include "engine/draw/gl.h"
#include "engine/draw/programs.h"
#include "engine/text/font.h"

#include <optional>

class Labels {
public:
	explicit Labels(Programs& programs) : _programs(programs) {}

	// Into the bound framebuffer, beside what is `covered`. Returns the number of draws.
	int draw(Font& font, std::vector<LabelNode*>& labels, const Eye& eye, int width, int height, GLuint depth, const std::vector<Rect>& covered);

private:
	struct Corner {
		float   x, y, u, v, depth;  // pixels of the window; texels; m, 0: not covered by anything
		uint8_t colour[4];
	};
	struct Shown {
		const LabelNode* label;
		Vec2             middle;  // px of the window
		double           depth;   // m
		double           pixel;   // px of the window that one pixel of its font takes
		double           room;    // px: the width of its sign on the screen
	};
	Programs&           _programs;
	std::vector<Corner> _corners;
	GlTexture           _sheet;
	GlVertexArray       _array;
	GlBuffer            _buffer;
	int                 _version = -1, _sheet_height = 0;
	double              _dots = 1;  // device pixels in a point
	Vec2                _window{0};
	std::vector<Rect>   _taken;     // in this frame: what is covered, and what stands already

	std::vector<Shown> in_sight(const std::vector<LabelNode*>& labels, const Eye& eye) const;
	void make_room(Font& font, std::vector<Shown>& shown, const std::vector<Rect>& covered);
	void upload(const Font::Sheet& sheet);
	void send(const Font::Sheet& sheet, GLuint depth);
	void set(Font& font, const LabelNode& label, Vec2 middle, double depth, double pixel);
	std::optional<Vec2> free_place(Vec2 middle, Vec2 half, double gap, double reach) const;
	std::optional<Vec2> lay_plate(const LabelNode& label, Vec2 over, Vec2 text, double size);  // gives the middle of the text on it
	void glyphs(Font& font, std::string_view line, int size, int outline, Vec2 pen, double zoom, const Colour& colour, float depth);
};
