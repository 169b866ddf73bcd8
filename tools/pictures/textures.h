// The textures of the world. Bright, nearly neutral and without baked light: the game tints and lights them.
#pragma once
#include "canvas.h"

struct Texture {
	const char* name;
	int         side;
	void (*paint)(Canvas&);
	double      steep;   // strength of the normal map
	double      bright;  // mean brightness
};

extern const std::vector<Texture> TEXTURES;
