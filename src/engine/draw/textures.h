// Pictures on the graphics card. Each is uploaded when it is first drawn, and again when it has changed.
// Pictures that repeat are kept in two stacks, one for colours and one for reliefs: so surfaces that differ only in their
// picture are drawn in one call.
#pragma once
#include "engine/draw/gl.h"
#include "engine/scene/material.h"

#include <unordered_map>
#include <vector>

class Textures {
public:
	explicit Textures(bool software) : _software(software) {}

	GLuint of(const TextureRef& texture);  // none: white
	void   forget_dead();

	enum Stack { Colours, Reliefs };
	static constexpr int SIDE = 512, LAYERS = 16;  // px; a smaller picture fills its layer several times

	// The layer on which a picture lies in its stack. 0: there is no picture, or it doesn't fit. To fit, it must repeat,
	// be opaque, and have sides that are powers of two. `alpha`: another picture whose green goes into the layer's alpha.
	uint8_t layer(Stack stack, const TextureRef& picture, const TextureRef& alpha = nullptr);
	void    bind_stacks();  // what has changed is uploaded anew

private:
	struct Known {
		std::weak_ptr<const Texture> life;
		GlTexture                    name;
		int                          revision = -1, width = 0, height = 0;
	};
	struct Layer {
		std::weak_ptr<const Texture> picture, alpha;
		int                          revision = 0;
	};
	std::unordered_map<const Texture*, Known> _known;
	GlTexture                                 _stacks[2];
	std::vector<Layer>                        _layers[2];
	GlTexture                                 _draft;
	GlFramebuffer                             _easel;
	bool                                      _software;

	void upload(const Texture& from, Known& to);
	void filter(GLenum target, bool mipmaps, bool smooth);
	void open(Stack stack);
	void fill(Stack stack, size_t layer, const Texture& picture, const Texture* alpha);
};
