// A picture in memory. The renderer uploads it when it is first drawn, and again whenever `revision` has changed.
#pragma once
#include "core/colour.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct Texture {
	int                  width = 0, height = 0;
	std::vector<uint8_t> rgba;  // 4 bytes a pixel, sRGB, the first row on top
	bool                 mipmaps  = true;
	bool                 repeats  = true;
	bool                 smooth   = true;  // false: every pixel stays a square
	int                  revision = 0;     // increase it after changing the picture or its size

	Texture() = default;
	Texture(int width, int height) : width(width), height(height), rgba(static_cast<size_t>(width) * height * 4) {}

	void   set(int x, int y, const Colour& colour);  // outside the picture: nothing
	Colour get(int x, int y) const;
};

// Turns heights of 0..1 into a normal map. When the heights repeat without a seam, the map does, too.
Texture normal_map(const std::vector<float>& heights, int width, int height, double bump);

// Reads a PNG or JPEG. When it is broken the result is null, and `problem` tells why.
std::shared_ptr<Texture>  read_picture(const std::string& bytes, std::string* problem = nullptr);
// Reads a PNG or JPEG file. Null when it is missing; when it is broken, null and a warning for developers.
std::shared_ptr<Texture>  load_picture(const std::string& path);
std::string               png_bytes(const Texture& picture);
