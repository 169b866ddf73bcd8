#include "engine/draw/lens.h"

#include "engine/draw/shader_texts.h"

#include <algorithm>

namespace {

// Light that corners and crevices lose, from the depth of the solid world, at half the size.
const char CORNERS[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
uniform vec4 f_give;  // radius, strength, power

vec3 place(vec2 uv) {
	// The middle of the texel that answers, else slopes seem to have steps.
	vec2  size = vec2(textureSize(picture0, 0));
	ivec2 at = ivec2(clamp(uv, 0.0, 0.9999) * size);
	float z = depth_at(texelFetch(picture0, at, 0).r);
	return vec3(((vec2(at) + 0.5) / size * 2.0 - 1.0) * f_view.xy * z, z);
}

void main() {
	vec3 p = place(v_uv);
	if (p.z > 150.0) { f_out = vec4(1.0); return; }
	vec3 n = normalize(cross(dFdy(p), dFdx(p)));
	n = n.z > 0.0 ? -n : n;
	ivec2 tile = ivec2(gl_FragCoord.xy) & 3;  // each of 4 × 4 neighbours looks elsewhere; the mean of them is smooth
	float spin = float((tile.x * 4 + tile.y * 9 + (tile.x ^ tile.y) * 2) & 15) * 0.3927;
	float reach = min(f_give.x / (p.z * f_view.y), 0.35), hidden = 0.0;
	for (int i = 0; i < 8; i++) {
		float far = (float(i) + 0.5) / 8.0, turn = spin + float(i) * 2.4;
		vec3 v = place(v_uv + vec2(cos(turn) * f_view.y / f_view.x, sin(turn)) * (far * reach * 0.5)) - p;
		float d2 = dot(v, v);
		hidden += max(dot(v, n) - 0.002 * p.z - 0.015, 0.0) / (d2 + 0.05) * max(1.0 - d2 / (f_give.x * f_give.x), 0.0);
	}
	f_out = vec4(pow(clamp(1.0 - hidden * f_give.y * 0.125, 0.0, 1.0), f_give.z));
}
)";

// The mean of 4 × 4 neighbours.
const char EVEN[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
void main() {
	vec2 s = 1.0 / vec2(textureSize(picture0, 0));
	f_out = 0.25 * (texture(picture0, v_uv + s * vec2(-1.5, -1.5)) + texture(picture0, v_uv + s * vec2(0.5, -1.5)) +
	                texture(picture0, v_uv + s * vec2(-1.5, 0.5)) + texture(picture0, v_uv + s * 0.5));
}
)";

const char BRIGHT[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
uniform vec4 f_give;  // threshold, bloom
void main() {
	vec3 c = min(texture(picture0, v_uv).rgb * f_exposure, vec3(16.0));
	float l = max(c.r, max(c.g, c.b));
	f_out = vec4(c * max((l - f_give.x) / max(l, 1e-4), f_give.y), 1.0);
}
)";

const char SPREAD[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
void main() {
	vec2 s = 1.0 / vec2(textureSize(picture0, 0));
	f_out = 0.25 * (texture(picture0, v_uv + s * vec2(-1.0, -1.0)) + texture(picture0, v_uv + s * vec2(1.0, -1.0)) +
	                texture(picture0, v_uv + s * vec2(-1.0, 1.0)) + texture(picture0, v_uv + s));
}
)";

const char DEVELOP[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;  // light; alpha: the share that comes from all around
uniform sampler2D picture1;  // what corners leave of it
uniform sampler2D picture2;  // glow
uniform vec4 f_give;         // glow's strength; how much of the direct light corners take
void main() {
	vec4 c = texelFetch(picture0, ivec2(gl_FragCoord.xy), 0);
	float open = texture(picture1, v_uv).r;
	c.rgb *= 1.0 - (1.0 - open) * mix(f_give.y, 1.0, clamp(c.a, 0.0, 1.0));
	// Glow lies over the finished picture like soft light: it lifts what is there and leaves the dark dark.
	vec3 shown = lens(c.rgb), glow = min(texture(picture2, v_uv).rgb * f_give.x, 1.0);
	// A grain finer than a step of colour keeps the evening sky free of bands.
	f_out = vec4(shown + glow * (sqrt(shown) - shown) + (grain(gl_FragCoord.xy) - 0.5) / 255.0, 1.0);
}
)";

// Softens stairs along edges: looks which way an edge runs and blends along it.
const char SMOOTH[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
float grey(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
void main() {
	ivec2 size = textureSize(picture0, 0), last = size - 1, at = ivec2(v_uv * vec2(size));
	vec2 s = 1.0 / vec2(size);
	vec3 c = texture(picture0, v_uv).rgb;
	float m = grey(c);
	float nw = grey(texelFetch(picture0, max(at - 1, 0), 0).rgb), ne = grey(texelFetch(picture0, clamp(at + ivec2(1, -1), ivec2(0), last), 0).rgb);
	float sw = grey(texelFetch(picture0, clamp(at + ivec2(-1, 1), ivec2(0), last), 0).rgb), se = grey(texelFetch(picture0, min(at + 1, last), 0).rgb);
	float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
	if (high - low > max(0.03, high * 0.08)) {
		vec2 way = vec2(-(nw + ne) + (sw + se), (nw + sw) - (ne + se));
		way = clamp(way / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03, 0.008)), -4.0, 4.0) * s;
		c = 0.5 * (texture(picture0, v_uv - way * 0.25).rgb + texture(picture0, v_uv + way * 0.25).rgb);
	}
	f_out = vec4(c, 1.0);
}
)";

const char VEIL[] = R"(
out vec4 f_out;
void main() { f_out = f_under_water; }
)";

}  // namespace

Lens::Lens(Programs& programs) : _programs(programs), _floats(gl_has("GL_EXT_color_buffer_float") || gl_has("EXT_color_buffer_float") || gl_has("GL_EXT_color_buffer_half_float")) {}

uint32_t Lens::tone(const Environment& air) {
	if (air.tone == Environment::Tone::Agx) return AGX;
	return air.tone == Environment::Tone::Plain ? uint32_t{PLAIN} : 0u;
}

void Lens::make(Sheet& sheet, int width, int height, GLenum format) {
	if (sheet.texture && sheet.width == width && sheet.height == height && sheet.format == format) return;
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
}

void Lens::begin(int width, int height, bool light, int samples) {
	GLenum format = light ? GL_RGBA16F : GL_RGBA8;
	_light        = light;
	_depth_kept   = false;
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
	if (samples > 1 && _many_format != format) _samples = 0;  // not on this machine
	continue_drawing();
}

void Lens::continue_drawing() {
	glBindFramebuffer(GL_FRAMEBUFFER, _samples > 1 ? _many.get() : _world.target.get());
	glViewport(0, 0, _world.width, _world.height);
}

void Lens::keep_depth() {
	make(_behind, _world.width, _world.height, GL_DEPTH_COMPONENT24);
	glBindFramebuffer(GL_READ_FRAMEBUFFER, _samples > 1 ? _many.get() : _world.target.get());
	glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _behind.target.get());
	glBlitFramebuffer(0, 0, _world.width, _world.height, 0, 0, _world.width, _world.height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
	_depth_kept = true;
	continue_drawing();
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
	auto give = [&](const char* name, const char* text, float a, float b, float c, uint32_t switches = 0) {
		Program& program = _programs.plain(name, ShaderTexts::WHOLE_VERTEX, text, switches);
		glUseProgram(program.name);
		glUniform4f(program.give, a, b, c, 0);
	};
	auto f = [](double v) { return static_cast<float>(v); };

	bool   direct = w == width && h == height && !quality.screen_aa;  // the last pass can go to the window at once
	Sheet* shown  = &_world;
	if (_light) {
		GLuint corners = _programs.white(), glow = _programs.black();
		if (air.ambient_occlusion) {
			make(_corners, (w + 1) / 2, (h + 1) / 2, GL_R8);
			give("corners", CORNERS, f(air.ao_radius), f(air.ao_intensity * 0.55), f(air.ao_power));
			draw("corners", CORNERS, _corners.target.get(), _corners.width, _corners.height, {depth()});
			make(_even, _corners.width, _corners.height, GL_R8);
			draw("even", EVEN, _even.target.get(), _even.width, _even.height, {_corners.texture.get()});
			corners = _even.texture.get();
		}
		if (air.glow) {
			for (int i = 0; i < 4; i++) make(_glow[i], std::max(w >> (i + 2), 1), std::max(h >> (i + 2), 1), GL_RGBA16F);
			give("bright", BRIGHT, f(air.glow_threshold), f(air.glow_bloom), 0);
			draw("bright", BRIGHT, _glow[0].target.get(), _glow[0].width, _glow[0].height, {_world.texture.get()});
			for (int i = 1; i < 4; i++) draw("spread", SPREAD, _glow[i].target.get(), _glow[i].width, _glow[i].height, {_glow[i - 1].texture.get()});
			glEnable(GL_BLEND);
			glBlendFunc(GL_ONE, GL_ONE);
			for (int i = 2; i >= 0; i--) draw("spread", SPREAD, _glow[i].target.get(), _glow[i].width, _glow[i].height, {_glow[i + 1].texture.get()});
			glDisable(GL_BLEND);
			glow = _glow[0].texture.get();
		}
		if (!direct) make(_shown, w, h, GL_RGBA8);
		give("develop", DEVELOP, f(air.glow_intensity), f(air.ao_light_share), 0, tone(air));
		draw("develop", DEVELOP, direct ? window : _shown.target.get(), w, h, {_world.texture.get(), corners, glow}, tone(air));
		shown = &_shown;
	}
	if (quality.screen_aa) {
		draw("smooth", SMOOTH, window, width, height, {shown->texture.get()});
	} else if (!direct || !_light) {
		glBindFramebuffer(GL_READ_FRAMEBUFFER, shown->target.get());
		glBindFramebuffer(GL_DRAW_FRAMEBUFFER, window);
		glBlitFramebuffer(0, 0, w, h, 0, 0, width, height, GL_COLOR_BUFFER_BIT, w == width && h == height ? GL_NEAREST : GL_LINEAR);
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
