// One square of ground as plain vertices. Drawing and walking use the same heights, so feet stand on what one sees. This
// file also tells where snow lies; the ground's shader and the map use the same snow line.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "core/colour.h"
#include "core/geometry.h"
#include "rules/land/world_map.h"

namespace TerrainChunk {

using Sampler = std::function<double(double x, double z)>;

// (cells + 1)² heights in metres, row after row along z, the first at the chunk's north-west corner.
struct Heights {
	Chunk              chunk;
	int                cells;  // on a side; 48 in full graphics, 24 in light
	std::vector<float> y;
	int                rows_done = 0;

	Heights(Chunk chunk, int cells) : chunk(chunk), cells(cells), y(size_t(cells + 1) * (cells + 1)) {}
	double step() const { return WorldMap::CHUNK / cells; }
	bool   done() const { return rows_done > cells; }
	void   sample(const Sampler& height, int rows = 1 << 20);  // the next rows; a chunk may take several frames
};

struct Mesh {
	std::vector<glm::vec3> points;  // from the chunk's corner
	std::vector<glm::vec3> normals;
	std::vector<glm::vec2> uvs;     // see patches()
	std::vector<glm::vec4> colours;
	std::vector<uint32_t>  indices;  // the triangles; seen from above their corners go clockwise, which makes that their front
};

Mesh   mesh(const Heights& heights, const Sampler& water_y);  // sand lies round water
inline Mesh mesh(const Heights& heights, double water_y) { return mesh(heights, [=](double, double) { return water_y; }); }

// The same ground of fewer triangles: where it is even they are large. Its rim hangs down, so that squares that were thinned
// differently still meet.
struct Slack {
	double height;  // m that it may lie off
	double look;    // that colours, slopes and patches may be off, 0..1
};
Mesh thinned(const Mesh& whole, int cells, const Slack& slack);

Colour color_for(double height, double tilt, double water_y);

double snow_line_y(double season_snow);                                         // 32 m without snow, −2 m in winter
double snow_jitter(double x, double z);                                         // m that the line wavers here
double dryness(double x, double z);                                             // of a meadow: -1 lush .. 1 parched
// Both values for the ground's shader, which would be too slow if it worked them out for each pixel.
glm::vec2 patches(double x, double z);
double snow_amount(double height, double tilt, double line, double jitter = 0); // 0..1

}  // namespace TerrainChunk
