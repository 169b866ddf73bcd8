#include "engine/ui/screen_painter.h"

#include "core/warn.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

namespace {

const char* VERTEX = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 tint;
layout(location = 3) in float from;
uniform vec2 view;
out vec2 uv;
out vec4 colour;
flat out float source;
void main() {
	uv = spot;
	colour = tint;
	source = from;
	gl_Position = vec4(place.x / view.x * 2.0 - 1.0, 1.0 - place.y / view.y * 2.0, 0.0, 1.0);
})";

// Pictures have their colours multiplied by alpha, or they would get dark seams when shrunk. Each shader program reads
// only one texture: software rasterisers and many phones run every branch of a shader, also those that they don't need.
const char* LETTER_SHADER = R"(#version 300 es
precision highp float;
uniform sampler2D sheet;
in vec2 uv;
in vec4 colour;
flat in float source;
out vec4 result;
void main() {
	float cover = textureLod(sheet, uv / vec2(textureSize(sheet, 0)), 0.0).r;
	result = vec4(colour.rgb * colour.a, colour.a) * (source > 0.5 ? cover : 1.0);
})";

const char* PICTURE_SHADER = R"(#version 300 es
precision highp float;
uniform sampler2D sheet;
in vec2 uv;
in vec4 colour;
flat in float source;
out vec4 result;
void main() {
	vec2 size = vec2(textureSize(sheet, 0)), dx = dFdx(uv), dy = dFdy(uv);
	bool blurs = fract(source) < 0.25;
	vec4 own = textureGrad(sheet, blurs ? uv : (floor(uv * size) + 0.5) / size, blurs ? dx : vec2(0.0), blurs ? dy : vec2(0.0));
	result = own * vec4(colour.rgb * colour.a, colour.a);
})";

unsigned compile(unsigned kind, const char* code) {
	unsigned shader = glCreateShader(kind);
	glShaderSource(shader, 1, &code, nullptr);
	glCompileShader(shader);
	int fine = 0;
	glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
	if (!fine) {
		char why[1000] = "";
		glGetShaderInfoLog(shader, sizeof why, nullptr, why);
		warn("the UI's shader: %s", why);
	}
	return shader;
}

void filter(bool smooth, bool mipmaps) {
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, !smooth ? GL_NEAREST : mipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace

ScreenPainter::ScreenPainter() {
	unsigned vertex = compile(GL_VERTEX_SHADER, VERTEX);
	for (Brush* brush : {&_letters, &_picture}) {
		unsigned fragment = compile(GL_FRAGMENT_SHADER, brush == &_letters ? LETTER_SHADER : PICTURE_SHADER);
		brush->program = glCreateProgram();
		glAttachShader(brush->program, vertex);
		glAttachShader(brush->program, fragment);
		glLinkProgram(brush->program);
		glDeleteShader(fragment);
		brush->view = glGetUniformLocation(brush->program, "view");
	}
	glDeleteShader(vertex);

	glGenVertexArrays(1, &_array);
	glGenBuffers(1, &_vertices);
	glGenBuffers(1, &_indices);
	glBindVertexArray(_array);
	glBindBuffer(GL_ARRAY_BUFFER, _vertices);
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
	using Vertex = Painter::Vertex;
	const struct { int count; size_t at; } parts[] = {{2, offsetof(Vertex, x)}, {2, offsetof(Vertex, u)}, {4, offsetof(Vertex, r)}, {1, offsetof(Vertex, source)}};
	for (unsigned i = 0; i < 4; i++) {
		glEnableVertexAttribArray(i);
		glVertexAttribPointer(i, parts[i].count, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(parts[i].at));
	}
	glBindVertexArray(0);
}

ScreenPainter::~ScreenPainter() {
	for (auto& [key, picture] : _pictures) glDeleteTextures(1, &picture.name);
	glDeleteTextures(1, &_sheet);
	glDeleteBuffers(1, &_vertices);
	glDeleteBuffers(1, &_indices);
	glDeleteVertexArrays(1, &_array);
	for (Brush* brush : {&_letters, &_picture}) glDeleteProgram(brush->program);
}

void ScreenPainter::upload(const Font::Sheet& sheet) {
	bool is_new = _sheet == 0;
	if (is_new) glGenTextures(1, &_sheet);
	glActiveTexture(GL_TEXTURE0);
	glBindTexture(GL_TEXTURE_2D, _sheet);
	if (_sheet_version == sheet.version) return;
	if (is_new) filter(true, false);
	glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
	if (_sheet_height == sheet.height)
		glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, sheet.width, sheet.height, GL_RED, GL_UNSIGNED_BYTE, sheet.cover.data());
	else
		glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, sheet.width, sheet.height, 0, GL_RED, GL_UNSIGNED_BYTE, sheet.cover.data());
	_sheet_height  = sheet.height;
	_sheet_version = sheet.version;
}

unsigned ScreenPainter::upload(const std::shared_ptr<const Texture>& picture) {
	Uploaded& have = _pictures[picture.get()];
	if (have.picture.lock() != picture) have.revision = -1;  // another picture has got the address of a deleted one
	if (have.revision == picture->revision) return have.name;

	if (!have.name) glGenTextures(1, &have.name);
	have.picture  = picture;
	have.revision = picture->revision;
	std::vector<uint8_t> pixels = picture->rgba;
	for (size_t i = 0; i + 3 < pixels.size(); i += 4)
		for (size_t c = 0; c < 3; c++) pixels[i + c] = uint8_t((pixels[i + c] * pixels[i + 3] + 127) / 255);
	glBindTexture(GL_TEXTURE_2D, have.name);
	glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
	glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture->width, picture->height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
	if (picture->mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
	filter(true, picture->mipmaps);
	return have.name;
}

void ScreenPainter::forget_gone() {
	for (auto at = _pictures.begin(); at != _pictures.end();) {
		if (at->second.picture.expired()) {
			glDeleteTextures(1, &at->second.name);
			at = _pictures.erase(at);
		} else ++at;
	}
}

void ScreenPainter::show(const Painter& painter, Vec2 device_size) {
	forget_gone();
	if (painter.indices().empty()) return;

	glViewport(0, 0, int(device_size.x), int(device_size.y));
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_CULL_FACE);
	glEnable(GL_BLEND);
	glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
	glEnable(GL_SCISSOR_TEST);
	for (Brush* brush : {&_letters, &_picture}) {
		glUseProgram(brush->program);
		glUniform2f(brush->view, float(device_size.x), float(device_size.y));
	}
	upload(painter.font().sheet());

	glBindVertexArray(_array);
	glBindBuffer(GL_ARRAY_BUFFER, _vertices);
	glBufferData(GL_ARRAY_BUFFER, ptrdiff_t(painter.vertices().size() * sizeof(Painter::Vertex)), painter.vertices().data(), GL_STREAM_DRAW);
	glBufferData(GL_ELEMENT_ARRAY_BUFFER, ptrdiff_t(painter.indices().size() * sizeof(uint32_t)), painter.indices().data(), GL_STREAM_DRAW);

	for (const Painter::Batch& batch : painter.batches()) {
		if (batch.count == 0 || batch.clip.empty()) continue;
		Vec2 low = glm::floor(batch.clip.at), high = glm::ceil(batch.clip.end());
		glScissor(int(low.x), int(device_size.y - high.y), int(high.x - low.x), int(high.y - low.y));
		// Neighbouring triangles with the same texture are drawn together; plain colours are drawn with the letters.
		auto sheet_of = [&](size_t i) { return std::max(int(painter.vertices()[painter.indices()[i]].source + 0.01f), 1); };
		for (size_t from = batch.first, end = from + batch.count, to; from < end; from = to) {
			const int sheet = sheet_of(from);
			for (to = from + 3; to < end && sheet_of(to) == sheet;) to += 3;
			glUseProgram(sheet == 1 ? _letters.program : _picture.program);
			glBindTexture(GL_TEXTURE_2D, sheet == 1 ? _sheet : upload(batch.pictures[size_t(sheet - 2)]));
			glDrawElements(GL_TRIANGLES, int(to - from), GL_UNSIGNED_INT, reinterpret_cast<void*>(from * sizeof(uint32_t)));
		}
	}

	glBindVertexArray(0);
	glDisable(GL_SCISSOR_TEST);
	glDisable(GL_BLEND);
	glFlush();  // the picture may be shown much later
}
