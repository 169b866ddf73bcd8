#include "engine/draw/textures.h"

#include <algorithm>

GLuint Textures::of(const TextureRef& texture) {
	static const TextureRef WHITE = [] {
		auto one = std::make_shared<Texture>(1, 1);
		one->set(0, 0, {});
		return one;
	}();
	if (!texture || texture->width <= 0 || texture->height <= 0) return of(WHITE);
	Known& known = _known[texture.get()];
	if (known.life.lock() != texture || known.revision != texture->revision) {
		known.life     = texture;
		known.revision = texture->revision;
		upload(*texture, known);
	}
	return known.name.get();
}

void Textures::upload(const Texture& from, Known& to) {
	glBindTexture(GL_TEXTURE_2D, to.name.get());
	glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
	if (from.width == to.width && from.height == to.height) {
		glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, from.rgba.data());
	} else {
		glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, from.width, from.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, from.rgba.data());
	}
	to.width  = from.width;
	to.height = from.height;
	if (from.mipmaps) glGenerateMipmap(GL_TEXTURE_2D);

	GLint wrap = from.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
	GLint far  = !from.mipmaps ? (from.smooth ? GL_LINEAR : GL_NEAREST)
	             : !from.smooth ? GL_NEAREST_MIPMAP_NEAREST
	             : _software    ? GL_LINEAR_MIPMAP_NEAREST
	                            : GL_LINEAR_MIPMAP_LINEAR;
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, far);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, from.smooth ? GL_LINEAR : GL_NEAREST);

	constexpr GLenum MOST_ANISOTROPY = 0x84FF, ANISOTROPY = 0x84FE;
	static const bool sharp = gl_has("GL_EXT_texture_filter_anisotropic") || gl_has("EXT_texture_filter_anisotropic");
	if (sharp && !_software && from.mipmaps && from.smooth) {
		GLfloat most = 1;
		glGetFloatv(MOST_ANISOTROPY, &most);
		glTexParameterf(GL_TEXTURE_2D, ANISOTROPY, std::min(most, 8.f));
	}
}

void Textures::forget_dead() {
	std::erase_if(_known, [](auto& k) { return k.second.life.expired(); });
}
