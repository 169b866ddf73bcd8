#include "engine/scene/texture.h"

#include "core/geometry.h"
#include "core/safe_file.h"
#include "core/warn.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_JPEG
#define STBI_ONLY_PNG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

#include <algorithm>
#include <cmath>

void Texture::set(int x, int y, const Colour& c) {
	if (x < 0 || y < 0 || x >= width || y >= height) return;
	auto   byte = [](double v) { return static_cast<uint8_t>(std::lround(clamp(v, 0, 1) * 255)); };
	size_t at   = (static_cast<size_t>(y) * width + x) * 4;
	rgba[at]     = byte(c.r);
	rgba[at + 1] = byte(c.g);
	rgba[at + 2] = byte(c.b);
	rgba[at + 3] = byte(c.a);
}

Colour Texture::get(int x, int y) const {
	if (x < 0 || y < 0 || x >= width || y >= height) return {0, 0, 0, 0};
	const uint8_t* p = &rgba[(static_cast<size_t>(y) * width + x) * 4];
	return {p[0] / 255.0, p[1] / 255.0, p[2] / 255.0, p[3] / 255.0};
}

Texture normal_map(const std::vector<float>& heights, int width, int height, double bump) {
	Texture out(width, height);
	auto    at = [&](int x, int y) { return heights[((y + height) % height) * width + (x + width) % width]; };
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++) {
			Vec3 n = glm::normalize(Vec3{(at(x, y) - at(x + 1, y)) * bump, (at(x, y) - at(x, y + 1)) * bump, 1});
			out.set(x, y, {n.x * 0.5 + 0.5, n.y * 0.5 + 0.5, n.z * 0.5 + 0.5});
		}
	return out;
}

// Checks that a JPEG's code tables have no more than 256 entries. The library that reads the picture doesn't check it, and
// would write beyond its own memory.
static bool has_sound_tables(const std::string& jpeg) {
	auto byte = [&](size_t at) { return at < jpeg.size() ? static_cast<uint8_t>(jpeg[at]) : 0; };
	for (size_t marker = jpeg.find("\xFF\xC4"); marker != std::string::npos; marker = jpeg.find("\xFF\xC4", marker + 1)) {
		int left = byte(marker + 2) * 256 + byte(marker + 3) - 2;
		for (size_t table = marker + 4; left > 0;) {
			int codes = 0;
			for (size_t length = 1; length <= 16; length++) codes += byte(table + length);
			if (codes > 256) return false;
			table += 17 + size_t(codes);
			left -= 17 + codes;
		}
	}
	return true;
}

std::shared_ptr<Texture> read_picture(const std::string& bytes, std::string* problem) {
	if (bytes.starts_with('\xFF') && !has_sound_tables(bytes)) {
		if (problem) *problem = "broken tables";
		return nullptr;
	}
	constexpr int64_t MOST_PIXELS = 4096 * 4096;  // a small file may ask for gigabytes
	int         width = 0, height = 0, channels = 0;
	auto*       data = reinterpret_cast<const stbi_uc*>(bytes.data());
	int         size = static_cast<int>(std::min<size_t>(bytes.size(), INT32_MAX));
	if (stbi_info_from_memory(data, size, &width, &height, &channels) && int64_t(width) * height > MOST_PIXELS) {
		if (problem) *problem = "too large";
		return nullptr;
	}
	auto* pixels = stbi_load_from_memory(data, size, &width, &height, &channels, 4);
	if (!pixels) {
		const char* reason = stbi_failure_reason();
		if (problem) *problem = reason && *reason ? reason : "unreadable picture";
		return nullptr;
	}
	auto out = std::make_shared<Texture>(width, height);
	std::copy_n(pixels, out->rgba.size(), out->rgba.begin());
	stbi_image_free(pixels);
	return out;
}

std::shared_ptr<Texture> load_picture(const std::string& path) {
	auto bytes = SafeFile::load(path);
	if (!bytes) return nullptr;
	std::string problem;
	auto        picture = read_picture(*bytes, &problem);
	if (!picture) warn("%s: %s", path, problem);
	return picture;
}

std::string png_bytes(const Texture& picture) {
	std::string out;
	auto append = [](void* to, void* data, int size) { static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size)); };
	stbi_write_png_to_func(append, &out, picture.width, picture.height, 4, picture.rgba.data(), picture.width * 4);
	return out;
}
