// A picture in memory. Whoever shows it keeps the pointer and looks at `version`: pixels and even the size may change.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct Picture {
	int                  width = 0, height = 0;
	std::vector<uint8_t> rgba;         // 4 bytes a pixel, top row first, sRGB, alpha not multiplied in
	int                  version = 1;  // raise it after changing the pixels

	Picture() = default;
	Picture(int width, int height) : width(width), height(height), rgba(size_t(width) * size_t(height) * 4) {}
	uint8_t*       at(int x, int y) { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
	const uint8_t* at(int x, int y) const { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
};

using PicturePtr = std::shared_ptr<const Picture>;

// Null when the file is missing or broken; the reason goes to the debug output. PNG and JPEG.
std::shared_ptr<Picture> read_picture(const std::string& path);
std::shared_ptr<Picture> decode_picture(const uint8_t* bytes, size_t size);
std::vector<uint8_t>     encode_png(const Picture& picture);
std::vector<uint8_t>     encode_jpeg(const Picture& picture, int quality);  // 1..100
bool                     write_png(const Picture& picture, const std::string& path);
