#include "engine/draw/textures.h"

#include "engine/draw/programs.h"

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
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
	filter(GL_TEXTURE_2D, from.mipmaps, from.smooth);
}

void Textures::filter(GLenum target, bool mipmaps, bool smooth) {
	GLint far = !mipmaps ? (smooth ? GL_LINEAR : GL_NEAREST) : !smooth ? GL_NEAREST_MIPMAP_NEAREST : _software ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
	glTexParameteri(target, GL_TEXTURE_MIN_FILTER, far);
	glTexParameteri(target, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);

	constexpr GLenum MOST_ANISOTROPY = 0x84FF, ANISOTROPY = 0x84FE;
	static const GLfloat sharp = [] {
		GLfloat most = 1;
		if (gl_has("GL_EXT_texture_filter_anisotropic") || gl_has("EXT_texture_filter_anisotropic")) glGetFloatv(MOST_ANISOTROPY, &most);
		return std::min(most, 8.f);
	}();
	if (sharp > 1 && !_software && mipmaps && smooth) glTexParameterf(target, ANISOTROPY, sharp);
}

namespace {

constexpr int LEVELS = 10;  // 512 px and its halves

bool tiles(const Texture& picture) {
	int side = picture.width;
	if (side < 1 || side > Textures::SIDE || side != picture.height || (side & (side - 1)) || !picture.repeats || !picture.mipmaps || !picture.smooth) return false;
	for (size_t i = 3; i < picture.rgba.size(); i += 4)
		if (picture.rgba[i] < 255) return false;
	return true;
}

}  // namespace

void Textures::open(Stack stack) {
	bool made = static_cast<bool>(_stacks[stack]);
	glActiveTexture(GL_TEXTURE0 + (stack == Colours ? ColourUnit : ReliefUnit));
	glBindTexture(GL_TEXTURE_2D_ARRAY, _stacks[stack].get());
	if (made) return;
	filter(GL_TEXTURE_2D_ARRAY, true, true);  // this comes first: the call may ask the device something, and would then wait until all that memory is filled
	glTexStorage3D(GL_TEXTURE_2D_ARRAY, LEVELS, GL_RGBA8, SIDE, SIDE, LAYERS);
	Texture plain(1, 1);
	plain.set(0, 0, stack == Colours ? Colour{} : Colour{0.5, 0.5, 1});
	_layers[stack].resize(1);
	fill(stack, 0, plain, nullptr);
}

// The smaller versions of a layer are made separately: glGenerateMipmap would make those of all layers again.
void Textures::fill(Stack stack, size_t layer, const Texture& picture, const Texture* alpha) {
	std::vector<uint8_t> all(size_t{SIDE} * SIDE * 4);
	size_t               side = static_cast<size_t>(picture.width);
	for (size_t y = 0, to = 0; y < SIDE; y++)
		for (size_t x = 0; x < SIDE; x++, to += 4) {
			size_t from = (y % side * side + x % side) * 4;
			std::copy_n(&picture.rgba[from], 4, &all[to]);
			if (alpha) all[to + 3] = alpha->rgba[from + 1];
		}

	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT);
	bool made = static_cast<bool>(_draft);
	glBindTexture(GL_TEXTURE_2D, _draft.get());
	if (!made) glTexStorage2D(GL_TEXTURE_2D, LEVELS, GL_RGBA8, SIDE, SIDE);
	glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
	glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, SIDE, SIDE, GL_RGBA, GL_UNSIGNED_BYTE, all.data());
	glGenerateMipmap(GL_TEXTURE_2D);

	GLint before = 0;
	glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
	glBindFramebuffer(GL_FRAMEBUFFER, _easel.get());
	glActiveTexture(GL_TEXTURE0 + (stack == Colours ? ColourUnit : ReliefUnit));
	for (int level = 0; level < LEVELS; level++) {
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _draft.get(), level);
		glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, static_cast<GLint>(layer), 0, 0, SIDE >> level, SIDE >> level);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
}

uint8_t Textures::layer(Stack stack, const TextureRef& picture, const TextureRef& alpha) {
	if (!picture) return 0;
	auto&  layers = _layers[stack];
	size_t free   = std::max<size_t>(layers.size(), 1);
	for (size_t i = 1; i < layers.size(); i++) {
		auto its = layers[i].picture.lock();
		if (its == picture && layers[i].alpha.lock() == alpha) return static_cast<uint8_t>(i);
		if (!its) free = i;
	}
	if (free >= LAYERS || !tiles(*picture)) return 0;
	open(stack);
	if (free == layers.size()) layers.emplace_back();
	layers[free] = {picture, alpha, picture->revision};
	fill(stack, free, *picture, alpha && alpha->rgba.size() == picture->rgba.size() ? alpha.get() : nullptr);
	return static_cast<uint8_t>(free);
}

void Textures::bind_stacks() {
	for (Stack stack : {Colours, Reliefs}) {
		open(stack);
		for (size_t i = 1; i < _layers[stack].size(); i++) {
			Layer& one     = _layers[stack][i];
			auto   picture = one.picture.lock(), alpha = one.alpha.lock();
			if (!picture || picture->revision == one.revision) continue;
			one.revision = picture->revision;
			fill(stack, i, *picture, alpha && alpha->rgba.size() == picture->rgba.size() ? alpha.get() : nullptr);
		}
	}
}

void Textures::forget_dead() {
	std::erase_if(_known, [](auto& k) { return k.second.life.expired(); });
}
