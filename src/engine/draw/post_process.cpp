#include "engine/draw/post_process.h"

#include "engine/draw/post_texts.h"
#include "engine/draw/shader_texts.h"

#include <algorithm>
#include <utility>

using namespace PostTexts;

static constexpr GLenum DEPTH_FORMAT = GL_DEPTH24_STENCIL8;  // the stencil tells where the player's foe is

PostProcess::PostProcess(Programs& programs) : _programs(programs), _floats(gl_has("GL_EXT_color_buffer_float") || gl_has("EXT_color_buffer_float") || gl_has("GL_EXT_color_buffer_half_float")) {}

uint32_t PostProcess::tone(const Environment& air) {
	if (air.tone == Environment::Tone::Agx) return AGX;
	return air.tone == Environment::Tone::Plain ? uint32_t{PLAIN} : 0u;
}

bool PostProcess::make(RenderTarget& target, int width, int height, GLenum format) {
	if (target.texture && target.width == width && target.height == height && target.format == format) return false;
	target.texture.drop();
	target.width  = width;
	target.height = height;
	target.format = format;
	bool depth   = format == DEPTH_FORMAT;
	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT);
	glBindTexture(GL_TEXTURE_2D, target.texture.get());
	glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
	for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, depth ? GL_NEAREST : GL_LINEAR);
	for (GLenum what : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, what, GL_CLAMP_TO_EDGE);
	glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer.get());
	glFramebufferTexture2D(GL_FRAMEBUFFER, depth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture.get(), 0);
	return true;
}

void PostProcess::begin(int width, int height, bool hdr, int samples) {
	GLenum format = hdr ? GL_RGBA16F : GL_RGBA8;
	_hdr          = hdr;
	_depth_copied = _ao_drawn = false;
	_passes       = 0;
	bool anew     = !_depth || _world.width != width || _world.height != height;
	make(_world, width, height, format);
	if (anew) {
		_depth.drop();
		glBindTexture(GL_TEXTURE_2D, _depth.get());
		glTexStorage2D(GL_TEXTURE_2D, 1, DEPTH_FORMAT, width, height);
		for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, GL_NEAREST);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, _world.framebuffer.get());
	glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, _depth.get(), 0);

	_samples = samples;
	if (samples > 1 && (_msaa_width != width || _msaa_height != height || _msaa_format != format)) {
		GLint most = 0;
		glBindRenderbuffer(GL_RENDERBUFFER, _msaa_colour.get());
		glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);
		if (most > 0) glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(samples, most), format, width, height);
		glBindRenderbuffer(GL_RENDERBUFFER, _msaa_depth.get());
		if (most > 0) glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(samples, most), DEPTH_FORMAT, width, height);
		glBindFramebuffer(GL_FRAMEBUFFER, _msaa.get());
		glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _msaa_colour.get());
		glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _msaa_depth.get());
		_msaa_width  = width;
		_msaa_height = height;
		_msaa_format = most > 0 && glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE ? format : 0;
	}
	if (samples > 1 && _msaa_format != format) _samples = 0;  // this machine can't draw several samples a pixel in this format
	continue_drawing();
}

void PostProcess::continue_drawing() {
	glBindFramebuffer(GL_FRAMEBUFFER, _samples > 1 ? _msaa.get() : _world.framebuffer.get());
	glViewport(0, 0, _world.width, _world.height);
}

GLuint PostProcess::copy_depth(bool anew) {
	if (!make(_depth_copy, _world.width, _world.height, DEPTH_FORMAT) && !anew) return _depth_copy.texture.get();
	_depth_copied = true;
	glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples > 1 ? _msaa.get() : _world.framebuffer.get());
	glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _depth_copy.framebuffer.get());
	// Nobody reads the copied stencil, but taking only one of the two out of their common texture is slower.
	glBlitFramebuffer(0, 0, _world.width, _world.height, 0, 0, _world.width, _world.height, GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, GL_NEAREST);
	continue_drawing();
	return _depth_copy.texture.get();
}

GLuint PostProcess::copy_colour(bool anew) {
	if (!make(_colour_copy, _world.width, _world.height, _world.format) && !anew) return _colour_copy.texture.get();
	glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples > 1 ? _msaa.get() : _world.framebuffer.get());
	glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _colour_copy.framebuffer.get());
	glBlitFramebuffer(0, 0, _world.width, _world.height, 0, 0, _world.width, _world.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
	continue_drawing();
	return _colour_copy.texture.get();
}

GLuint PostProcess::depth() { return _depth_copied ? _depth_copy.texture.get() : _depth.get(); }

void PostProcess::draw(const char* name, const char* text, GLuint target, int width, int height, std::initializer_list<GLuint> textures, uint32_t switches) {
	Program& program = _programs.plain(name, ShaderTexts::WHOLE_VERTEX, text, switches);
	glUseProgram(program.name);
	glBindFramebuffer(GL_FRAMEBUFFER, target);
	glViewport(0, 0, width, height);
	for (GLenum unit = GL_TEXTURE0 + FIRST_SURFACE_UNIT; GLuint texture : textures) {
		glActiveTexture(unit++);
		glBindTexture(GL_TEXTURE_2D, texture);
	}
	glBindVertexArray(_no_array.get());
	glDrawArrays(GL_TRIANGLES, 0, 3);
	_passes++;
}

GLuint PostProcess::draw(const char* name, const char* text, RenderTarget& onto, std::initializer_list<GLuint> textures, uint32_t switches) {
	draw(name, text, onto.framebuffer.get(), onto.width, onto.height, textures, switches);
	return onto.texture.get();
}

void PostProcess::set_params(const char* name, const char* text, double a, double b, double c, double d, uint32_t switches) {
	auto     f       = [](double v) { return static_cast<float>(v); };
	Program& program = _programs.plain(name, ShaderTexts::WHOLE_VERTEX, text, switches);
	glUseProgram(program.name);
	glUniform4f(program.params, f(a), f(b), f(c), f(d));
}

// What only the best graphics show needs no passes of its own: the switch FINE adds it to the others.
static uint32_t fine_of(const Environment& air) { return air.bounced_light || air.mist || air.soft_distance ? FINE : 0u; }

void PostProcess::draw_ao(const Environment& air) {
	if (std::exchange(_ao_drawn, true)) return;
	const uint32_t fine = fine_of(air);
	make(_ao, (_world.width + 1) / 2, (_world.height + 1) / 2, fine ? GL_RGBA16F : GL_R8);
	set_params("ambient_occlusion", AMBIENT_OCCLUSION, air.ao_radius, air.ao_intensity * 0.55, air.ao_power, air.bounced_light ? 0.3 : 0, fine);
	draw("ambient_occlusion", AMBIENT_OCCLUSION, _ao, {depth(), fine ? _world.texture.get() : _programs.black()}, fine);
}

void PostProcess::start_ao(const Environment& air) {
	if (!_hdr || !air.ambient_occlusion || !_depth_copied || fine_of(air)) return;
	glDisable(GL_CULL_FACE);
	draw_ao(air);
	continue_drawing();
}

int PostProcess::finish(const Environment& air, const Quality& quality, GLuint window, int width, int height) {
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_CULL_FACE);
	glDisable(GL_BLEND);
	glDepthMask(GL_FALSE);
	int w = _world.width, h = _world.height;
	if (_samples > 1) {
		glBindFramebuffer(GL_READ_FRAMEBUFFER, _msaa.get());
		glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _world.framebuffer.get());
		glBlitFramebuffer(0, 0, w, h, 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
	}

	bool          direct = w == width && h == height && !quality.screen_aa;  // the last pass can go to the window at once
	RenderTarget* shown  = &_world;
	if (_hdr) {
		uint32_t fine = fine_of(air);
		GLuint   light = _world.texture.get(), none = _programs.black();
		GLuint   occlusion = fine ? none : _programs.white(), far = _programs.clear(), lamps = none, glow = none;
		if (air.ambient_occlusion) {
			draw_ao(air);
			occlusion = _ao.texture.get();
			if (fine) make(_ao_even, (w + 3) / 4, (h + 3) / 4, _ao.format), occlusion = draw("downsample", DOWNSAMPLE, _ao_even, {occlusion});
		}
		if (air.soft_distance) {
			make(_unsharp, (w + 1) / 2, (h + 1) / 2, GL_RGBA16F);
			set_params("depth_of_field", DEPTH_OF_FIELD, air.soft_from, air.soft_over, air.soft_radius);
			far = draw("depth_of_field", DEPTH_OF_FIELD, _unsharp, {light, depth()});
		}
		if (air.mist) {
			make(_mist, (w + 3) / 4, (h + 3) / 4, GL_RGBA16F);
			set_params("mist", MIST, air.mist_density, 0, 0);
			lamps = draw("mist", MIST, _mist, {depth()});
		}
		if (air.glow || !fine) {  // the glow's pictures take the ambient occlusion along
			for (int i = 0; i < SIZES; i++) make(_glow[i], std::max(w >> (i + 2), 1), std::max(h >> (i + 2), 1), GL_RGBA16F);
			set_params("bright", BRIGHT, air.glow_threshold, air.glow_bloom, 0);
			draw("bright", BRIGHT, _glow[0], {light, occlusion});
			draw("downsample", DOWNSAMPLE, _glow[1], {_glow[0].texture.get()});
			draw("downsample_twice", DOWNSAMPLE_TWICE, _glow[2], {_glow[0].texture.get()});
			make(_glow_sum, _glow[0].width, _glow[0].height, GL_RGBA8);
			set_params("glow", GLOW, air.glow ? air.glow_intensity * 4 / 3 : 0, 0, 0);
			glow = draw("glow", GLOW, _glow_sum, {_glow[0].texture.get(), _glow[1].texture.get(), _glow[2].texture.get()});
		}
		if (!direct) make(_shown, w, h, GL_RGBA8);
		set_params("composite", COMPOSITE, air.ao_light_share, direct ? air.dark_edge : 0, air.mist ? air.mist_density : 0, air.mist_height, tone(air) | fine);
		draw("composite", COMPOSITE, direct ? window : _shown.framebuffer.get(), w, h, {light, glow, occlusion, far, lamps, fine ? depth() : none}, tone(air) | fine);
		shown = &_shown;
	}
	if (quality.screen_aa) {
		const uint32_t finished = (_hdr ? 0u : uint32_t{NO_POST}) | (w == width && h == height ? 0u : uint32_t{STRETCHED});
		set_params("antialias", ANTIALIAS, air.dark_edge, 0, 0, 0, finished);
		draw("antialias", ANTIALIAS, window, width, height, {shown->texture.get()}, finished);
	} else if (!direct || !_hdr) {
		set_params("show", SHOW, air.dark_edge, 0, 0);
		draw("show", SHOW, window, width, height, {shown->texture.get()});
	}
	glBindFramebuffer(GL_FRAMEBUFFER, window);
	glViewport(0, 0, width, height);
	if (air.under_water.a > 0) {
		glEnable(GL_BLEND);
		glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
		draw("under_water", UNDER_WATER, window, width, height, {});
		glDisable(GL_BLEND);
	}
	return _passes;
}
