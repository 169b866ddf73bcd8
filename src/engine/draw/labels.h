// Floating texts. They are set onto the finished picture at the window's own resolution, so letters stay crisp
// at any render scale; those that things may cover look at the depth of the world.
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
	Programs&           _programs;
	std::vector<Corner> _corners;
	GlTexture           _sheet;
	GlArray             _array;
	GlBuffer            _buffer;
	int                 _version = -1, _sheet_height = 0;
	double              _dots = 1;  // device pixels in a point
	Vec2                _window{0};
	std::vector<Rect>   _taken;     // in this frame: what is covered, and what stands already

	void set(Font& font, const LabelNode& label, Vec2 middle, double depth, double pixel);
	std::optional<Vec2> free_place(Vec2 middle, Vec2 half, double gap, double reach) const;
	std::optional<Vec2> lay_plate(const LabelNode& label, Vec2 over, Vec2 text, double size);  // gives the middle of the text on it
	void glyphs(Font& font, std::string_view line, int size, int outline, Vec2 pen, double zoom, const Colour& colour, float depth);
};
