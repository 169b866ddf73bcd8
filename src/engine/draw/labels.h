// Floating texts. They are set onto the finished picture at the window's own resolution, so letters stay crisp
// at any render scale; those that things may cover look at the depth of the world.
#pragma once
#include "core/rect.h"
#include "engine/draw/gather.h"
#include "engine/draw/gl.h"
#include "engine/draw/programs.h"
#include "engine/text/font.h"

class Labels {
public:
	explicit Labels(Programs& programs) : _programs(programs) {}

	// Into the bound framebuffer. Returns the number of draws.
	int draw(Font& font, std::vector<LabelNode*>& labels, const Eye& eye, int width, int height, GLuint depth);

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
	std::vector<Rect>   _plates;    // of this frame

	void set(Font& font, const LabelNode& label, Vec2 middle, double depth, double pixel);
	Vec2 lay_plate(const LabelNode& label, Vec2 over, Vec2 text, double size);  // gives the middle of the text on it
	void glyphs(Font& font, std::string_view line, int size, int outline, Vec2 pen, double zoom, const Colour& colour, float depth);
};
