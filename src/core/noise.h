// Smooth gradient noise in two dimensions, summed over octaves; the shape behind hills, waves and clouds.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

class Noise {
public:
	// Each octave doubles the frequency and halves the height.
	Noise(int64_t seed, double frequency, int octaves = 1);

	double at(double x, double y) const;  // about -1 .. 1

	// A picture of width × height values in 0 .. 1 whose opposite edges meet.
	std::vector<float> seamless(int width, int height) const;

private:
	std::array<uint8_t, 512> _order;  // a shuffled 0..255, twice
	double                   _frequency;
	int                      _octaves;

	double octave(double x, double y) const;
};
