// A picture in memory. The renderer uploads it when something first shows it, and again when `revision` changes.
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
	int                  revision = 0;     // raise it after changing the picture, even its size

	Texture() = default;
	Texture(int width, int height) : width(width), height(height), rgba(static_cast<size_t>(width) * height * 4) {}

	void   set(int x, int y, const Colour& colour);  // outside the picture: nothing
	Colour get(int x, int y) const;
};

// Heights 0..1 to a normal map; opposite edges meet when the heights' do.
Texture normal_map(const std::vector<float>& heights, int width, int height, double bump);

// PNG or JPEG from memory; null, and a sentence for the debug output, when it is broken.
std::shared_ptr<Texture>  read_picture(const std::string& bytes, std::string* problem = nullptr);
// What a file holds. Null when it is missing, and null but a warning when it is broken.
std::shared_ptr<Texture>  load_picture(const std::string& path);
std::string               png_bytes(const Texture& picture);
