#include "engine/picture/picture.h"

#include <cstdio>
#include <fstream>
#include <iterator>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wsign-compare"
#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 8192
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

std::shared_ptr<Picture> decode_picture(const uint8_t* bytes, size_t size) {
	int      width = 0, height = 0, channels = 0;
	uint8_t* pixels = stbi_load_from_memory(bytes, int(size), &width, &height, &channels, 4);
	if (!pixels) return nullptr;

	auto picture = std::make_shared<Picture>(width, height);
	picture->rgba.assign(pixels, pixels + picture->rgba.size());
	stbi_image_free(pixels);
	return picture;
}

std::shared_ptr<Picture> read_picture(const std::string& path) {
	std::ifstream file(path, std::ios::binary);
	if (!file) return nullptr;
	std::vector<char> bytes{std::istreambuf_iterator<char>(file), {}};
	auto picture = decode_picture(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
	if (!picture) std::fprintf(stderr, "%s: not a picture (%s)\n", path.c_str(), stbi_failure_reason());
	return picture;
}

static void append(void* to, void* data, int size) {
	auto& out   = *static_cast<std::vector<uint8_t>*>(to);
	auto* bytes = static_cast<uint8_t*>(data);
	out.insert(out.end(), bytes, bytes + size);
}

std::vector<uint8_t> encode_png(const Picture& picture) {
	std::vector<uint8_t> out;
	stbi_write_png_to_func(append, &out, picture.width, picture.height, 4, picture.rgba.data(), picture.width * 4);
	return out;
}

std::vector<uint8_t> encode_jpeg(const Picture& picture, int quality) {
	std::vector<uint8_t> out;
	stbi_write_jpg_to_func(append, &out, picture.width, picture.height, 4, picture.rgba.data(), quality);
	return out;
}

bool write_png(const Picture& picture, const std::string& path) {
	std::ofstream file(path, std::ios::binary);
	auto          bytes = encode_png(picture);
	file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
	return bool(file.flush());
}
