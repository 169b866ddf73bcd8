#include "rules/land/terrain_chunk.h"

#include <algorithm>
#include <array>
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
			// At the border there is a neighbour on one side only. The slope is taken from that side alone, or the rims
			// of all squares would look flatter.
			int    west = std::max(column - 1, 0), east = std::min(column + 1, n - 1), north = std::max(row - 1, 0), south = std::min(row + 1, n - 1);
			double dx = (y(east, row) - y(west, row)) / ((east - west) * step);
			double dz = (y(column, south) - y(column, north)) / ((south - north) * step);

			tilts.push_back(std::hypot(dx, dz));
			mesh.points.push_back({column * step, y(column, row), row * step});
			mesh.normals.push_back(glm::normalize(glm::vec3(-dx, 1.0, -dz)));
			mesh.uvs.push_back(patches(heights.chunk.x * WorldMap::CHUNK + column * step, heights.chunk.z * WorldMap::CHUNK + row * step));
		}
	}
	// A corner with a steep edge beside it is rock; else cliffs would have stripes of grass.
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

// The square is divided into tiles whose sides are powers of two, and each tile into two triangles with a right angle. Such a
// triangle is cut in two from its right angle to the middle of its long side, and so are its halves, as long as the ground at
// that middle is too far off. The triangle on the other side of the long side is cut at the same point, so no gap opens.
TerrainChunk::Mesh TerrainChunk::thinned(const Mesh& whole, int cells, const Slack& slack) {
	struct Corner { int x, z; };
	auto middle = [](Corner a, Corner b) { return Corner{(a.x + b.x) / 2, (a.z + b.z) / 2}; };
	auto place  = [&](Corner c) { return size_t(c.z) * (cells + 1) + size_t(c.x); };
	auto off_by = [&](Corner a, Corner b) {
		size_t i = place(a), j = place(b), m = place(middle(a, b));
		auto   most = [](const auto& v) { return double(std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)})); };
		glm::vec2 patch = glm::abs((whole.uvs[i] + whole.uvs[j]) * 0.5f - whole.uvs[m]);
		double look = std::max({most((whole.normals[i] + whole.normals[j]) * 0.5f - whole.normals[m]), most((whole.colours[i] + whole.colours[j]) * 0.5f - whole.colours[m]), patch.x / 2.0, patch.y / 8.0});
		return std::max(std::abs((whole.points[i].y + whole.points[j].y) / 2 - whole.points[m].y) / slack.height, look / slack.look);
	};

	const int tile = cells & -cells;
	// The corners of triangle number `id`: both ends of its long side, then its right angle. 2 and 3 are the two largest. In
	// other numbers the lowest bit tells in which of these two the triangle lies, each further bit in which half of the one
	// before, and the highest bit only marks the end.
	auto triangle = [&](int id, Corner (&out)[3]) {
		out[0] = id & 1 ? Corner{0, 0} : Corner{tile, tile}, out[1] = id & 1 ? Corner{tile, tile} : Corner{0, 0}, out[2] = id & 1 ? Corner{tile, 0} : Corner{0, tile};
		for (id >>= 1; id > 1; id >>= 1) {
			Corner m = middle(out[0], out[1]), a = out[0], b = out[1], c = out[2];
			if (id & 1) out[0] = c, out[1] = a;
			else out[0] = b, out[1] = c;
			out[2] = m;
		}
	};
	std::vector<double> off(whole.points.size(), 0);
	// Where a cell is bent, the triangles over it must be cut down to single cells. A larger one might run along the cell's other
	// diagonal, and would lie above or below the ground on which one walks.
	for (int z = 0; z < cells; z++)
		for (int x = 0; x < cells; x++) {
			auto   y    = [&](int i, int j) { return whole.points[place({x + i, z + j})].y; };
			double bent = std::abs(y(0, 0) + y(1, 1) - y(1, 0) - y(0, 1)) / 2 / slack.height;
			for (int i : {0, 1}) {
				double& odd = off[place({x + i, z + ((x + i + z) % 2 ? 0 : 1)})];
				odd = std::max(odd, bent);
			}
		}
	for (int id = tile * tile * 2 - 1; id >= 2; id--) {  // the smallest triangles first: what a half is off by counts for the whole, too
		Corner c[3];
		triangle(id, c);
		for (int z = 0; z < cells; z += tile)
			for (int x = 0; x < cells; x += tile) {
				Corner a{c[0].x + x, c[0].z + z}, b{c[1].x + x, c[1].z + z}, right{c[2].x + x, c[2].z + z};
				double& here = off[place(middle(a, b))];
				here = std::max(here, off_by(a, b));
				if (id < tile * tile) here = std::max({here, off[place(middle(a, right))], off[place(middle(b, right))]});
			}
	}

	constexpr float       HEM = 2;  // m that the rim hangs down
	constexpr uint32_t    NEW = ~0u;
	Mesh                  out;
	std::vector<uint32_t> taken(whole.points.size(), NEW);
	auto copy = [&](size_t from, float down) {
		out.points.push_back(whole.points[from] - glm::vec3(0, down, 0));
		out.normals.push_back(whole.normals[from]);
		out.uvs.push_back(whole.uvs[from]);
		out.colours.push_back(whole.colours[from]);
		return uint32_t(out.points.size() - 1);
	};
	auto take = [&](Corner c) { return taken[place(c)] == NEW ? taken[place(c)] = copy(place(c), 0) : taken[place(c)]; };
	auto side = [&](Corner a, Corner b) {
		if (!((a.x == b.x && a.x % cells == 0) || (a.z == b.z && a.z % cells == 0))) return;
		uint32_t from = take(a), to = take(b), low = copy(place(a), HEM), beside = copy(place(b), HEM);
		out.indices.insert(out.indices.end(), {from, low, to, to, low, beside});
	};
	auto emit = [&](Corner a, Corner b, Corner c) {
		if ((b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x) < 0) std::swap(b, c);
		out.indices.insert(out.indices.end(), {take(a), take(b), take(c)});
		side(a, b), side(b, c), side(c, a);
	};
	std::vector<std::array<Corner, 3>> halves;  // of single cells
	std::vector<int>                   count(size_t(cells) * cells, 0);
	auto cell = [&](const auto& half) { return size_t(std::min({half[0].z, half[1].z, half[2].z})) * cells + size_t(std::min({half[0].x, half[1].x, half[2].x})); };
	auto lay  = [&](auto& lay, Corner a, Corner b, Corner c) -> void {
		if (std::abs(a.x - c.x) + std::abs(a.z - c.z) == 1) {
			halves.push_back({a, b, c});
			count[cell(halves.back())]++;
		} else if (off[place(middle(a, b))] > 1) {
			lay(lay, c, a, middle(a, b));
			lay(lay, b, c, middle(a, b));
		} else {
			emit(a, b, c);
		}
	};
	for (int z = 0; z < cells; z += tile)
		for (int x = 0; x < cells; x += tile) {
			lay(lay, {x, z}, {x + tile, z + tile}, {x + tile, z});
			lay(lay, {x + tile, z + tile}, {x, z}, {x, z + tile});
		}
	for (auto& half : halves) {  // whole cells are cut like the ground on which one walks
		size_t at = cell(half);
		int    x = int(at) % cells, z = int(at) / cells;
		if (count[at] == 1) emit(half[0], half[1], half[2]);
		if (count[at] == 2) emit({x, z}, {x + 1, z}, {x, z + 1}), emit({x + 1, z}, {x + 1, z + 1}, {x, z + 1});
		count[at] = 0;
	}
	return out;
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
