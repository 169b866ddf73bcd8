// A square picture that repeats without a seam, with a height beside every colour. It is worked out with + − × ÷ and
// square roots alone, so that every machine makes the same bytes.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Rgb {
	double r = 0, g = 0, b = 0;  // 0..1 sRGB
};
inline Rgb operator*(Rgb c, double k) { return {c.r * k, c.g * k, c.b * k}; }
Rgb mix(Rgb a, Rgb b, double share);

double clamp01(double x);
double smooth(double from, double to, double x);  // 0 at from, 1 at to, soft between

// A random-looking number, 0..1: always the same one for the same arguments.
double dice(uint32_t seed, uint32_t x, uint32_t y = 0);

// Smooth noise 0..1 over a picture of side 1 that is cut into across × down cells.
double noise(double u, double v, int across, int down, uint32_t seed);
double layers(double u, double v, int across, int down, int octaves, uint32_t seed);  // each twice as fine, half as strong

// The nearest of points that are scattered over the picture. Distances are in cells.
struct Cell {
	double near = 9, next = 9;  // distance to the nearest point and to the second
	uint32_t id = 0;
};
Cell cell(double u, double v, int across, int down, uint32_t seed);

class Canvas {
public:
	explicit Canvas(int side) : _side(side), _colour(side * side), _height(side * side, 0.5) {}

	int     side() const { return _side; }
	Rgb&    colour(int x, int y) { return _colour[_at(x, y)]; }  // coordinates wrap around
	double& height(int x, int y) { return _height[_at(x, y)]; }

	// Calls paint(u, v, colour, height) for each pixel, u to the right and v down, 0..1.
	template<class Paint> void each(Paint paint) {
		for (int y = 0; y < _side; y++)
			for (int x = 0; x < _side; x++)
				paint((x + 0.5) / _side, (y + 0.5) / _side, colour(x, y), height(x, y));
	}

	void brighten_to(double mean);  // makes the picture bright enough that the tints with which it is multiplied aren't darkened

	void save(const std::string& path) const;            // the colours
	void save_slopes(const std::string& path, double steep);  // a normal map, y up
	void save_roughness(const std::string& path) const;  // high places are worn smooth and shine most, deep ones are rough

private:
	int _at(int x, int y) const { return ((y % _side + _side) % _side) * _side + (x % _side + _side) % _side; }

	int _side;
	std::vector<Rgb> _colour;
	std::vector<double> _height;
};

void save_png(const std::string& path, int wide, int high, const std::vector<uint8_t>& bytes, int channels);
void save_jpg(const std::string& path, int wide, int high, const uint8_t* bytes, int channels);  // a quarter as large as a PNG, and nobody sees the difference
void shrink(const std::string& png, const std::string& jpg);
