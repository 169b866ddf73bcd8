#include "engine/draw/lens.h"

#include "engine/draw/lens_texts.h"
#include "engine/draw/shader_texts.h"

#include <algorithm>
#include <utility>

using namespace LensTexts;

Lens::Lens(Programs& programs) : _programs(programs), _floats(gl_has("GL_EXT_color_buffer_float") || gl_has("EXT_color_buffer_float") || gl_has("GL_EXT_color_buffer_half_float")) {}

uint32_t Lens::tone(const Environment& air) {
	if (air.tone == Environment::Tone::Agx) return AGX;
	return air.tone == Environment::Tone::Plain ? uint32_t{PLAIN} : 0u;
}

bool Lens::make(Sheet& sheet, int width, int height, GLenum format) {
	if (sheet.texture && sheet.width == width && sheet.height == height && sheet.format == format) return false;
	sheet.texture.drop();
	sheet.width  = width;
	sheet.height = height;
	sheet.format = format;
	bool depth   = format == GL_DEPTH_COMPONENT24;
	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT);
	glBindTexture(GL_TEXTURE_2D, sheet.texture.get());
	glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
	for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, depth ? GL_NEAREST : GL_LINEAR);
	for (GLenum what : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, what, GL_CLAMP_TO_EDGE);
	glBindFramebuffer(GL_FRAMEBUFFER, sheet.target.get());
	glFramebufferTexture2D(GL_FRAMEBUFFER, depth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, sheet.texture.get(), 0);
	return true;
}

void Lens::begin(int width, int height, bool light, int samples) {
	GLenum format = light ? GL_RGBA16F : GL_RGBA8;
	_light        = light;
	_depth_kept   = _corners_shaded = false;
	_passes       = 0;
	bool anew     = !_depth || _world.width != width || _world.height != height;
	make(_world, width, height, format);
	if (anew) {
		_depth.drop();
		glBindTexture(GL_TEXTURE_2D, _depth.get());
		glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, width, height);
		for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, GL_NEAREST);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, _world.target.get());
	glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _depth.get(), 0);

	_samples = samples;
	if (samples > 1 && (_many_width != width || _many_height != height || _many_format != format)) {
		GLint most = 0;
		glBindRenderbuffer(GL_RENDERBUFFER, _many_colour.get());
		glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);
		if (most > 0) glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(samples, most), format, width, height);
		glBindRenderbuffer(GL_RENDERBUFFER, _many_depth.get());
		if (most > 0) glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(samples, most), GL_DEPTH_COMPONENT24, width, height);
		glBindFramebuffer(GL_FRAMEBUFFER, _many.get());
		glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _many_colour.get());
		glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _many_depth.get());
		_many_width  = width;
		_many_height = height;
		_many_format = most > 0 && glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE ? format : 0;
	}
	if (samples > 1 && _many_format != format) _samples = 0;  // this machine can't draw several samples a pixel in this format
	continue_drawing();
}

void Lens::continue_drawing() {
	glBindFramebuffer(GL_FRAMEBUFFER, _samples > 1 ? _many.get() : _world.target.get());
	glViewport(0, 0, _world.width, _world.height);
}

GLuint Lens::keep_depth(bool anew) {
	if (!make(_behind, _world.width, _world.height, GL_DEPTH_COMPONENT24) && !anew) return _behind.texture.get();
	glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples > 1 ? _many.get() : _world.target.get());
	glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _behind.target.get());
	glBlitFramebuffer(0, 0, _world.width, _world.height, 0, 0, _world.width, _world.height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
	_depth_kept = true;
	continue_drawing();
	return _behind.texture.get();
}

GLuint Lens::keep_picture(bool anew) {
	if (!make(_kept, _world.width, _world.height, _world.format) && !anew) return _kept.texture.get();
	glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples > 1 ? _many.get() : _world.target.get());
	glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _kept.target.get());
	glBlitFramebuffer(0, 0, _world.width, _world.height, 0, 0, _world.width, _world.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
	continue_drawing();
	return _kept.texture.get();
}

GLuint Lens::depth() { return _depth_kept ? _behind.texture.get() : _depth.get(); }

void Lens::draw(const char* name, const char* text, GLuint target, int width, int height, std::initializer_list<GLuint> textures, uint32_t switches) {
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

GLuint Lens::draw(const char* name, const char* text, Sheet& onto, std::initializer_list<GLuint> textures, uint32_t switches) {
	draw(name, text, onto.target.get(), onto.width, onto.height, textures, switches);
	return onto.texture.get();
}

void Lens::give(const char* name, const char* text, double a, double b, double c, double d, uint32_t switches) {
	auto     f       = [](double v) { return static_cast<float>(v); };
	Program& program = _programs.plain(name, ShaderTexts::WHOLE_VERTEX, text, switches);
	glUseProgram(program.name);
	glUniform4f(program.give, f(a), f(b), f(c), f(d));
}

// What only the best graphics show needs no passes of its own: the switch FINE adds it to the others.
static uint32_t fine_of(const Environment& air) { return air.bounced_light || air.mist || air.soft_distance ? FINE : 0u; }

void Lens::shade_corners(const Environment& air) {
	if (std::exchange(_corners_shaded, true)) return;
	const uint32_t fine = fine_of(air);
	make(_corners, (_world.width + 1) / 2, (_world.height + 1) / 2, fine ? GL_RGBA16F : GL_R8);
	give("corners", CORNERS, air.ao_radius, air.ao_intensity * 0.55, air.ao_power, air.bounced_light ? 0.3 : 0, fine);
	draw("corners", CORNERS, _corners, {depth(), fine ? _world.texture.get() : _programs.black()}, fine);
}

void Lens::shade_corners_early(const Environment& air) {
	if (!_light || !air.ambient_occlusion || !_depth_kept || fine_of(air)) return;
	glDisable(GL_CULL_FACE);
	shade_corners(air);
	continue_drawing();
}

int Lens::finish(const Environment& air, const Quality& quality, GLuint window, int width, int height) {
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_CULL_FACE);
	glDisable(GL_BLEND);
	glDepthMask(GL_FALSE);
	int w = _world.width, h = _world.height;
	if (_samples > 1) {
		glBindFramebuffer(GL_READ_FRAMEBUFFER, _many.get());
		glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _world.target.get());
		glBlitFramebuffer(0, 0, w, h, 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
	}

	bool   direct = w == width && h == height && !quality.screen_aa;  // the last pass can go to the window at once
	Sheet* shown  = &_world;
	if (_light) {
		uint32_t fine = fine_of(air);
		GLuint   light = _world.texture.get(), none = _programs.black();
		GLuint   corners = fine ? none : _programs.white(), far = _programs.clear(), lamps = none, glow = none;
		if (air.ambient_occlusion) {
			shade_corners(air);
			corners = _corners.texture.get();
			if (fine) make(_even, (w + 3) / 4, (h + 3) / 4, _corners.format), corners = draw("spread", SPREAD, _even, {corners});
		}
		if (air.soft_distance) {
			make(_far, (w + 1) / 2, (h + 1) / 2, GL_RGBA16F);
			give("far", FAR, air.soft_from, air.soft_over, air.soft_radius);
			far = draw("far", FAR, _far, {light, depth()});
		}
		if (air.mist) {
			make(_mist, (w + 3) / 4, (h + 3) / 4, GL_RGBA16F);
			give("mist", MIST, air.mist_density, 0, 0);
			lamps = draw("mist", MIST, _mist, {depth()});
		}
		if (air.glow || !fine) {  // the glow's pictures take the corners along
			for (int i = 0; i < SIZES; i++) make(_glow[i], std::max(w >> (i + 2), 1), std::max(h >> (i + 2), 1), GL_RGBA16F);
			give("bright", BRIGHT, air.glow_threshold, air.glow_bloom, 0);
			draw("bright", BRIGHT, _glow[0], {light, corners});
			draw("spread", SPREAD, _glow[1], {_glow[0].texture.get()});
			draw("spread_twice", SPREAD_TWICE, _glow[2], {_glow[0].texture.get()});
			make(_shine, _glow[0].width, _glow[0].height, GL_RGBA8);
			give("shine", SHINE, air.glow ? air.glow_intensity * 4 / 3 : 0, 0, 0);
			glow = draw("shine", SHINE, _shine, {_glow[0].texture.get(), _glow[1].texture.get(), _glow[2].texture.get()});
		}
		if (!direct) make(_shown, w, h, GL_RGBA8);
		give("develop", DEVELOP, air.ao_light_share, direct ? air.dark_edge : 0, air.mist ? air.mist_density : 0, air.mist_height, tone(air) | fine);
		draw("develop", DEVELOP, direct ? window : _shown.target.get(), w, h, {light, glow, corners, far, lamps, fine ? depth() : none}, tone(air) | fine);
		shown = &_shown;
	}
	if (quality.screen_aa) {
		const uint32_t finished = (_light ? 0u : uint32_t{LENS}) | (w == width && h == height ? 0u : uint32_t{STRETCHED});
		give("smooth", SMOOTH, air.dark_edge, 0, 0, 0, finished);
		draw("smooth", SMOOTH, window, width, height, {shown->texture.get()}, finished);
	} else if (!direct || !_light) {
		give("show", SHOW, air.dark_edge, 0, 0);
		draw("show", SHOW, window, width, height, {shown->texture.get()});
	}
	glBindFramebuffer(GL_FRAMEBUFFER, window);
	glViewport(0, 0, width, height);
	if (air.under_water.a > 0) {
		glEnable(GL_BLEND);
		glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
		draw("veil", VEIL, window, width, height, {});
		glDisable(GL_BLEND);
	}
	return _passes;
}
