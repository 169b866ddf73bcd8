// What happens to the picture between the drawn world and the window: darkened corners, glow, exposure and tone curve,
// smoothed edges, the window's size. On the lightest level surfaces pass through the lens by themselves, and only the last remains.
#pragma once
#include "engine/draw/gl.h"
#include "engine/draw/programs.h"
#include "engine/scene/environment.h"

class Lens {
public:
	explicit Lens(Programs& programs);

	bool full() const { return _floats; }  // false when the machine has no textures of floating-point numbers: then there is neither glow nor darkened corners

	// Whether the world is drawn as light (true) or as finished colours, for these wishes on this machine.
	bool wants_light(const Environment& air, const Quality& quality) const { return _floats && !quality.light && (air.glow || air.ambient_occlusion); }

	static uint32_t tone(const Environment& air);  // the shader switch for the scene's tone curve

	// The picture that the world is drawn into.
	void begin(int width, int height, bool light, int samples);
	// Copies for shaders that read the solid world while more is drawn. `anew`: otherwise the last ones will do.
	GLuint keep_depth(bool anew);
	GLuint keep_picture(bool anew);
	GLuint depth();               // the depth to read
	// Works the dark corners out at once if the solid world's depth is all they need. Where the processors draw, they do this
	// while the main thread prepares what one sees through.
	void shade_corners_early(const Environment& air);

	// Draws the finished picture to `window`, width × height pixels. Returns how many passes that took.
	int finish(const Environment& air, const Quality& quality, GLuint window, int width, int height);

private:
	struct Sheet {  // a picture to draw on
		GlTexture texture;
		GlTarget  target;
		int       width = 0, height = 0;
		GLenum    format = 0;
	};
	static constexpr int SIZES = 3;  // of glow, each twice as wide
	Programs& _programs;
	bool      _floats;
	Sheet     _world, _behind, _kept, _corners, _even, _far, _mist, _shown, _glow[SIZES], _shine;
	GlTexture _depth;
	GlTarget  _many;  // several samples a pixel
	GlStore   _many_colour, _many_depth;
	GlArray   _no_array;
	int       _samples = 0, _many_width = 0, _many_height = 0, _passes = 0;
	GLenum    _many_format = 0;
	bool      _light = false, _depth_kept = false, _corners_shaded = false;

	void shade_corners(const Environment& air);
	void give(const char* name, const char* text, double a, double b, double c, double d = 0, uint32_t switches = 0);  // numbers to a pass
	void continue_drawing();  // call it when something else has been drawn to in between
	bool make(Sheet& sheet, int width, int height, GLenum format);  // false: it is there already
	void draw(const char* name, const char* text, GLuint target, int width, int height, std::initializer_list<GLuint> textures, uint32_t switches = 0);
	GLuint draw(const char* name, const char* text, Sheet& onto, std::initializer_list<GLuint> textures, uint32_t switches = 0);  // returns its texture
};
