#include "engine/scene/photo.h"

#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>  // texture.cpp holds its code

#include <algorithm>
#include <cmath>

std::string jpg_bytes(const Texture& picture, double quality) {
	std::string out;
	auto append = [](void* to, void* data, int size) { static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size)); };
	stbi_write_jpg_to_func(append, &out, picture.width, picture.height, 4, picture.rgba.data(), int(std::lround(quality * 100)));
	return out;
}

// Makes a picture smaller: each new pixel is the mean of all old ones that it covers.
Texture shrunk(const Texture& picture, int width, int height) {
	struct Part {
		int   at;
		float weight;
	};
	auto parts_of = [](int from, int to) {
		std::vector<std::vector<Part>> all(static_cast<size_t>(to));
		double step = double(from) / to;
		for (int i = 0; i < to; i++)
			for (int k = int(i * step); k < std::min(from, int(std::ceil((i + 1) * step))); k++)
				all[size_t(i)].push_back({k, float((std::min<double>(k + 1, (i + 1) * step) - std::max<double>(k, i * step)) / step)});
		return all;
	};
	auto    columns = parts_of(picture.width, width), rows = parts_of(picture.height, height);
	Texture out(width, height);
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++) {
			float sum[4] = {};
			for (auto& row : rows[size_t(y)])
				for (auto& column : columns[size_t(x)]) {
					const uint8_t* pixel = &picture.rgba[(size_t(row.at) * size_t(picture.width) + size_t(column.at)) * 4];
					for (int part = 0; part < 4; part++) sum[part] += float(pixel[part]) * row.weight * column.weight;
				}
			for (int part = 0; part < 4; part++) out.rgba[(size_t(y) * size_t(width) + size_t(x)) * 4 + size_t(part)] = uint8_t(std::lround(std::min(sum[part], 255.f)));
		}
	return out;
}
