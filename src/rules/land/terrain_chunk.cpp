#include "rules/land/terrain_chunk.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Colour SAND{0.78, 0.72, 0.52};
constexpr Colour GRASS{0.52, 0.68, 0.4};
constexpr Colour DRY{0.62, 0.66, 0.42};
constexpr Colour ROCK{0.46, 0.45, 0.43};

constexpr double SNOW_LINE_BASE   = 32.0;
constexpr double SNOW_LINE_WINTER = -2.0;
constexpr double SNOW_CELL        = 13.0;
constexpr double SNOW_JITTER      = 2.5;

double cell_noise(int x, int z) {
	uint32_t h = uint32_t(x) * 374761393u + uint32_t(z) * 668265263u;
	h = (h ^ (h >> 13)) * 1274126177u;
	return (h & 0x7fffffffu) / 2147483647.0;
}

}  // namespace

void TerrainChunk::Heights::sample(const Sampler& height, int rows) {
	int    n    = cells + 1;
	int    last = std::min(n, rows_done + std::min(rows, n));
	double left = chunk.x * WorldMap::CHUNK, top = chunk.z * WorldMap::CHUNK;
	for (; rows_done < last; rows_done++)
		for (int column = 0; column < n; column++)
			y[size_t(rows_done) * n + column] = float(height(left + column * step(), top + rows_done * step()));
}

TerrainChunk::Mesh TerrainChunk::mesh(const Heights& heights, const Sampler& water_y) {
	int    n    = heights.cells + 1;
	double step = heights.step();
	auto   y    = [&](int column, int row) { return double(heights.y[size_t(row) * n + column]); };

	Mesh mesh;
	mesh.points.reserve(size_t(n) * n);
	mesh.normals.reserve(size_t(n) * n);
	mesh.uvs.reserve(size_t(n) * n);
	mesh.colours.reserve(size_t(n) * n);
	std::vector<double> tilts;
	tilts.reserve(size_t(n) * n);
	for (int row = 0; row < n; row++) {
		for (int column = 0; column < n; column++) {
			// At the border the missing neighbour's half is left out, or every chunk would have a flat rim.
			int    west = std::max(column - 1, 0), east = std::min(column + 1, n - 1), north = std::max(row - 1, 0), south = std::min(row + 1, n - 1);
			double dx = (y(east, row) - y(west, row)) / ((east - west) * step);
			double dz = (y(column, south) - y(column, north)) / ((south - north) * step);

			tilts.push_back(std::hypot(dx, dz));
			mesh.points.push_back({column * step, y(column, row), row * step});
			mesh.normals.push_back(glm::normalize(glm::vec3(-dx, 1.0, -dz)));
			mesh.uvs.push_back(patches(heights.chunk.x * WorldMap::CHUNK + column * step, heights.chunk.z * WorldMap::CHUNK + row * step));
		}
	}
	// Whatever touches a steep edge is rock, or a cliff would be striped.
	auto tilt = [&](int column, int row) { return tilts[size_t(std::clamp(row, 0, n - 1)) * n + std::clamp(column, 0, n - 1)]; };
	for (int row = 0; row < n; row++)
		for (int column = 0; column < n; column++) {
			double steepest = std::max({tilt(column, row), tilt(column - 1, row), tilt(column + 1, row), tilt(column, row - 1), tilt(column, row + 1)});
			double at_x = heights.chunk.x * WorldMap::CHUNK + column * step, at_z = heights.chunk.z * WorldMap::CHUNK + row * step;
			Colour c    = color_for(y(column, row), steepest, water_y(at_x, at_z));
			mesh.colours.push_back({c.r, c.g, c.b, 1});
		}

	mesh.indices.reserve(size_t(heights.cells) * heights.cells * 6);
	for (int row = 0; row < heights.cells; row++) {
		for (int column = 0; column < heights.cells; column++) {
			uint32_t a = uint32_t(row * n + column), b = a + 1, c = a + n, d = c + 1;
			mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
		}
	}
	return mesh;
}

Colour TerrainChunk::color_for(double height, double tilt, double water_y) {
	Colour c = GRASS.mixed(ROCK, std::clamp((tilt - 0.55) / 0.45, 0.0, 1.0));
	c = c.mixed(DRY, smoothstep(11, 20, height));
	c = c.mixed(ROCK, smoothstep(19, 27, height));
	return c.mixed(SAND, smoothstep(water_y + 1.4, water_y + 0.2, height));
}

double TerrainChunk::snow_line_y(double season_snow) {
	return blend(SNOW_LINE_BASE, SNOW_LINE_WINTER, std::clamp(season_snow, 0.0, 1.0));
}

double TerrainChunk::snow_jitter(double x, double z) {
	int    cx = int(std::floor(x / SNOW_CELL)), cz = int(std::floor(z / SNOW_CELL));
	double u  = smoothstep(0, 1, x / SNOW_CELL - cx), v = smoothstep(0, 1, z / SNOW_CELL - cz);
	double north = blend(cell_noise(cx, cz), cell_noise(cx + 1, cz), u);
	double south = blend(cell_noise(cx, cz + 1), cell_noise(cx + 1, cz + 1), u);
	return (2 * blend(north, south, v) - 1) * SNOW_JITTER;
}

double TerrainChunk::dryness(double x, double z) {
	auto patches = [&](double cell, double shift) {
		double u = x / cell + shift, v = z / cell;
		int    cx = int(std::floor(u)), cz = int(std::floor(v));
		double su = smoothstep(0, 1, u - cx), sv = smoothstep(0, 1, v - cz);
		return 2 * blend(blend(cell_noise(cx, cz), cell_noise(cx + 1, cz), su), blend(cell_noise(cx, cz + 1), cell_noise(cx + 1, cz + 1), su), sv) - 1;
	};
	return patches(31, 40) * 0.75 + patches(11, 90) * 0.4;
}

glm::vec2 TerrainChunk::patches(double x, double z) { return {dryness(x, z), snow_jitter(x, z)}; }

double TerrainChunk::snow_amount(double height, double tilt, double line, double jitter) {
	return smoothstep(line - 6 + jitter, line + 1 + jitter, height) * (1 - smoothstep(0.7, 1.3, tilt));
}
