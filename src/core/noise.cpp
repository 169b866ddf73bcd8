#include "core/noise.h"

#include "core/random.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double SKEW    = 0.36602540378443865;  // (√3 - 1) / 2: squares to triangles
constexpr double UNSKEW  = 0.21132486540518712;  // (3 - √3) / 6: and back
constexpr double REACH   = 2.0 / 3.0;            // a corner is felt up to the root of this
constexpr double LOUDEST = 18.24;                // brings the highest peaks to about 1

// 16 directions, a whole turn in equal steps that avoid the axes.
constexpr double SLOPE[16][2] = {
	{0.980785280403230, 0.195090322016128},   {0.831469612302545, 0.555570233019602},
	{0.555570233019602, 0.831469612302545},   {0.195090322016128, 0.980785280403230},
	{-0.195090322016128, 0.980785280403230},  {-0.555570233019602, 0.831469612302545},
	{-0.831469612302545, 0.555570233019602},  {-0.980785280403230, 0.195090322016128},
	{-0.980785280403230, -0.195090322016128}, {-0.831469612302545, -0.555570233019602},
	{-0.555570233019602, -0.831469612302545}, {-0.195090322016128, -0.980785280403230},
	{0.195090322016128, -0.980785280403230},  {0.555570233019602, -0.831469612302545},
	{0.831469612302545, -0.555570233019602},  {0.980785280403230, -0.195090322016128},
};

}  // namespace

Noise::Noise(int64_t seed, double frequency, int octaves) : _frequency(frequency), _octaves(octaves) {
	for (int i = 0; i < 256; i++) _order[i] = static_cast<uint8_t>(i);
	Random random(seed);
	for (int i = 255; i > 0; i--) {
		auto other = random.whole(0, i);
		std::swap(_order[i], _order[other]);
	}
	std::copy_n(_order.begin(), 256, _order.begin() + 256);
}

double Noise::at(double x, double y) const {
	double sum = 0, all = 0, height = 1, frequency = _frequency;
	for (int i = 0; i < _octaves; i++) {
		// Octaves are moved apart, else all of them are zero at the origin.
		sum += octave(x * frequency + i * 37.31, y * frequency - i * 91.17) * height;
		all += height;
		height *= 0.5;
		frequency *= 2;
	}
	return sum / all;
}

double Noise::octave(double x, double y) const {
	double skew = (x + y) * SKEW;
	double cx = std::floor(x + skew), cy = std::floor(y + skew);
	double back = (cx + cy) * UNSKEW;
	double dx = x - (cx - back), dy = y - (cy - back);
	auto   ix = static_cast<int64_t>(cx), iy = static_cast<int64_t>(cy);

	auto felt = [&](int a, int b) {  // what the corner (a, b) adds, seen from the cell's first corner
		double shift = (a + b) * UNSKEW;
		double px = dx - a + shift, py = dy - b + shift;
		double near = std::max(REACH - px * px - py * py, 0.0);
		auto&  slope = SLOPE[_order[_order[(ix + a) & 255] + ((iy + b) & 255)] & 15];
		near *= near;
		return near * near * (slope[0] * px + slope[1] * py);
	};
	double sum = felt(0, 0) + felt(1, 1) + felt(1, 0) + felt(0, 1);
	// Of the corners round that cell, each half can only feel two.
	if (dx > dy) sum += felt(0, -1), sum += felt(2, 1);
	else sum += felt(-1, 0), sum += felt(1, 2);
	return sum * LOUDEST;
}

// One row a call: browsers speed up a function that is called often, but not one that is called once and runs for long.
[[gnu::noinline]] static void blend_row(const Noise& noise, int width, int height, int y, float* out) {
	// The picture is blended from four copies that lie one picture's width or height apart, so its edges meet. Blending
	// makes the middle flat; dividing by the length of the weights brings its contrast back.
	double v = static_cast<double>(y) / height;
	for (int x = 0; x < width; x++) {
		double u = static_cast<double>(x) / width;
		double w[4] = {(1 - u) * (1 - v), u * (1 - v), (1 - u) * v, u * v};
		double sum  = w[0] * noise.at(x, y);
		sum += w[1] * noise.at(x - width, y);
		sum += w[2] * noise.at(x, y - height);
		sum += w[3] * noise.at(x - width, y - height);
		double lively = std::sqrt(w[0] * w[0] + w[1] * w[1] + w[2] * w[2] + w[3] * w[3]);
		out[x]        = static_cast<float>(std::clamp(sum / lively * 0.5 + 0.5, 0.0, 1.0));
	}
}

std::vector<float> Noise::seamless(int width, int height) const {
	std::vector<float> out(static_cast<size_t>(width) * height);
	for (int y = 0; y < height; y++) blend_row(*this, width, height, y, &out[static_cast<size_t>(y) * width]);
	return out;
}
