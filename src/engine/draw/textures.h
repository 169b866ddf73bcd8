// Pictures on the graphics card, each uploaded when something first shows it and again when it changes.
#pragma once
#include "engine/draw/gl.h"
#include "engine/scene/material.h"

#include <unordered_map>

class Textures {
public:
	explicit Textures(bool software) : _software(software) {}

	GLuint of(const TextureRef& texture);  // none: white
	void   forget_dead();

private:
	struct Known {
		std::weak_ptr<const Texture> life;
		GlTexture                    name;
		int                          revision = -1, width = 0, height = 0;
	};
	std::unordered_map<const Texture*, Known> _known;
	bool                                      _software;

	void upload(const Texture& from, Known& to);
};
