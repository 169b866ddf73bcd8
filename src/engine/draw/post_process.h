// Post-processing, which happens to the picture between the drawn world and the window: ambient occlusion, glow, depth of
// field, exposure and tone curve, antialiasing, the window's size. On the lightest level the shaders of surfaces do the tone
// curve by themselves, and only the last two remain.
#pragma once
#include "engine/draw/gl.h"
#include "engine/draw/programs.h"
#include "engine/scene/environment.h"

class PostProcess {
public:
	explicit PostProcess(Programs& programs);

	bool full() const { return _floats; }  // false when the machine has no textures of floating-point numbers: then there is neither glow nor ambient occlusion

	// Whether the world is drawn as light (high dynamic range) or as finished colours, for these wishes on this machine.
	bool wants_hdr(const Environment& air, const Quality& quality) const { return _floats && !quality.lightest && (air.glow || air.ambient_occlusion); }

	static uint32_t tone(const Environment& air);  // the shader switch for the scene's tone curve

	// The picture that the world is drawn into.
	void begin(int width, int height, bool hdr, int samples);
	// Copies for shaders that read the solid world while more is drawn. `anew`: otherwise the last ones will do.
	GLuint copy_depth(bool anew);
	GLuint copy_colour(bool anew);
	GLuint depth();               // the depth to read
	// Draws the ambient occlusion at once if the solid world's depth is all it needs. Where the processors draw, they do this
	// while the main thread prepares transparent things.
	void start_ao(const Environment& air);

	// Draws the finished picture to `window`, width × height pixels. Returns how many passes that took.
	int finish(const Environment& air, const Quality& quality, GLuint window, int width, int height);

private:
	struct RenderTarget {
		GlTexture     texture;
		GlFramebuffer framebuffer;
		int           width = 0, height = 0;
		GLenum        format = 0;
	};
	static constexpr int SIZES = 3;  // of glow, each twice as wide
	Programs& _programs;
	bool      _floats;
	RenderTarget _world, _depth_copy, _colour_copy, _ao, _ao_even, _unsharp, _mist, _shown, _glow[SIZES], _glow_sum;
	GlTexture _depth;
	GlFramebuffer  _msaa;  // several samples a pixel
	GlRenderbuffer _msaa_colour, _msaa_depth;
	GlVertexArray  _no_array;
	int       _samples = 0, _msaa_width = 0, _msaa_height = 0, _passes = 0;
	GLenum    _msaa_format = 0;
	bool      _hdr = false, _depth_copied = false, _ao_drawn = false;

	void draw_ao(const Environment& air);
	void set_params(const char* name, const char* text, double a, double b, double c, double d = 0, uint32_t switches = 0);  // numbers to a pass
	void continue_drawing();  // call it when something else has been drawn to in between
	bool make(RenderTarget& target, int width, int height, GLenum format);  // false: it is there already
	void draw(const char* name, const char* text, GLuint target, int width, int height, std::initializer_list<GLuint> textures, uint32_t switches = 0);
	GLuint draw(const char* name, const char* text, RenderTarget& onto, std::initializer_list<GLuint> textures, uint32_t switches = 0);  // returns its texture
};
