/*
 * Makes patterns that repeat, and turns a finished canvas into image files. dice gives the random
 * values; noise blends four of them, layers stacks noise, and cell scatters points with them. They
 * wrap their grid cells as the canvas wraps its coordinates, so opposite edges meet. The savers
 * round values to bytes and hand them to save_jpg, where a failed write ends the program.
 */
#include "canvas.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_WRITE_IMPLEMENTATION
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

Rgb mix(Rgb a, Rgb b, double share) {
	return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share};
}

double clamp01(double x) { return std::min(1.0, std::max(0.0, x)); }

// from may be larger than to, which gives a falling curve: smooth(0.3, 0, 0.15) has t = 0.5 and
// returns 0.5, and from 0.3 upward it returns 0. Equal ends would divide by zero.
double smooth(double from, double to, double x) {
	double t = clamp01((x - from) / (to - from));
	return t * t * (3 - 2 * t);
}

double dice(uint32_t seed, uint32_t x, uint32_t y) {
	uint32_t h = seed * 0x9e3779b1u ^ x * 0x85ebca6bu ^ y * 0xc2b2ae35u;
	for (int i = 0; i < 3; i++) h = (h ^ (h >> 15)) * 0x2c1b3c6du;
	return (h >> 8) / 16777216.0;
}

double noise(double u, double v, int across, int down, uint32_t seed) {
	double x = u * across, y = v * down;
	int    i = int(std::floor(x)), k = int(std::floor(y));
	auto   corner = [&](int a, int b) {
		// The second remainder lifts negative cells: with 4 across, cell -1 becomes 3, and cell 4
		// becomes 0.
		return dice(seed, ((i + a) % across + across) % across, ((k + b) % down + down) % down);
	};
	double fx = smooth(0, 1, x - i), fy = smooth(0, 1, y - k);
	double top = corner(0, 0) + (corner(1, 0) - corner(0, 0)) * fx;
	double low = corner(0, 1) + (corner(1, 1) - corner(0, 1)) * fx;
	return top + (low - top) * fy;
}

double layers(double u, double v, int across, int down, int octaves, uint32_t seed) {
	double sum = 0, whole = 0, part = 1;
	for (int o = 0; o < octaves; o++, part /= 2) {
		sum += part * noise(u, v, across << o, down << o, seed + o);
		whole += part;
	}
	// Three octaves weigh 1 + 0.5 + 0.25 = 1.75; dividing by that keeps the result in 0..1.
	return sum / whole;
}

Cell cell(double u, double v, int across, int down, uint32_t seed) {
	double x = u * across, y = v * down;
	int    i = int(std::floor(x)), k = int(std::floor(y));
	Cell   best;
	for (int b = -1; b <= 1; b++)
		for (int a = -1; a <= 1; a++) {
			uint32_t cx = ((i + a) % across + across) % across, cy = ((k + b) % down + down) % down;
			// The dice get the wrapped cell but the distance uses the unwrapped one, so a point
			// beyond the edge is measured where its copy would lie.
			double   dx = i + a + 0.15 + 0.7 * dice(seed, cx, cy) - x;
			double   dy = k + b + 0.15 + 0.7 * dice(seed + 1, cx, cy) - y;
			double   far = std::sqrt(dx * dx + dy * dy);
			if (far < best.near) {
				best.next = best.near;
				best.near = far;
				best.id   = cy * across + cx;
			} else if (far < best.next) {
				best.next = far;
			}
		}
	return best;
}

void Canvas::brighten_to(double mean) {
	for (int turn = 0; turn < 3; turn++) {  // some pixels can't get brighter than white, so the mean is still too low after the first turn
		double sum = 0;
		for (Rgb c : _colour) sum += (c.r + c.g + c.b) / 3;
		// The picture must not be wholly black, or this divides by zero. Half the pixels at 0.9
		// and half at 0.3 with a goal of 0.8 give means of 0.70, 0.73 and 0.75 after the turns, so
		// the result can stay short of the goal.
		double by = mean * _colour.size() / sum;
		for (Rgb& c : _colour) c = {clamp01(c.r * by), clamp01(c.g * by), clamp01(c.b * by)};
	}
}

void Canvas::save(const std::string& path) const {
	std::vector<uint8_t> bytes;
	for (Rgb c : _colour)
		for (double part : {c.r, c.g, c.b}) bytes.push_back(uint8_t(clamp01(part) * 255 + 0.5));
	save_jpg(path, _side, _side, bytes.data(), 3);
}

void Canvas::save_slopes(const std::string& path, double steep) {
	std::vector<uint8_t> bytes;
	for (int y = 0; y < _side; y++)
		for (int x = 0; x < _side; x++) {
			double right = (height(x - 1, y) - height(x + 1, y)) * steep;
			// y grows downward, so the row below comes first to make up positive. Flat ground
			// gives 0, 0, 1, saved as 128, 128, 255.
			double up    = (height(x, y + 1) - height(x, y - 1)) * steep;
			double size  = std::sqrt(right * right + up * up + 1);
			for (double part : {right / size, up / size, 1 / size}) bytes.push_back(uint8_t((part * 0.5 + 0.5) * 255 + 0.5));
		}
	save_jpg(path, _side, _side, bytes.data(), 3);
}

void Canvas::save_roughness(const std::string& path) const {
	std::vector<uint8_t> bytes;
	for (double high : _height) bytes.push_back(uint8_t((0.95 - 0.3 * clamp01(high)) * 255 + 0.5));
	save_jpg(path, _side, _side, bytes.data(), 1);
}

static void expect(bool done, const std::string& path) {
	if (done) return;
	std::fprintf(stderr, "can't read or write %s\n", path.c_str());
	std::exit(1);
}

void save_png(const std::string& path, int wide, int high, const std::vector<uint8_t>& bytes, int channels) {
	expect(stbi_write_png(path.c_str(), wide, high, channels, bytes.data(), wide * channels), path);
}

void save_jpg(const std::string& path, int wide, int high, const uint8_t* bytes, int channels) {
	constexpr int QUALITY = 91;  // from here on each pixel keeps its own colour, which slopes need
	expect(stbi_write_jpg(path.c_str(), wide, high, channels, bytes, QUALITY), path);
}

void shrink(const std::string& png, const std::string& jpg) {
	int   wide = 0, high = 0, ignored = 0;
	// The 3 asks for RGB whatever the file holds; its own channel count lands in ignored.
	auto* bytes = stbi_load(png.c_str(), &wide, &high, &ignored, 3);
	expect(bytes, png);
	save_jpg(jpg, wide, high, bytes, 3);
	stbi_image_free(bytes);
}
