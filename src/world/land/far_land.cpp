#include "world/land/far_land.h"

#include <algorithm>

#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "rules/land/terrain.h"
#include "rules/land/terrain_chunk.h"
#include "rules/land/world_map.h"
#include "world/stage.h"

namespace {
constexpr int    CELLS = 4;  // on a square's side
constexpr double STEP  = WorldMap::CHUNK / CELLS;
constexpr float  HEM   = 20;  // m

// Faces away from the cloth.
void hang(MeshData& mesh, uint32_t from, uint32_t to) {
	uint32_t below = uint32_t(mesh.points.size());
	for (uint32_t top : {from, to}) {
		mesh.points.push_back(mesh.points[top] - glm::vec3(0, HEM, 0));
		mesh.normals.push_back(mesh.normals[top]);
		mesh.uvs.push_back(mesh.uvs[top]);
		mesh.colours.push_back(mesh.colours[top]);
	}
	mesh.indices.insert(mesh.indices.end(), {from, below, to, to, below, below + 1});
}

}  // namespace

void FarLand::spread(Chunk middle, int rings, const std::function<bool(Chunk)>& built, const MaterialRef& material) {
	int  side = (2 * rings + 1) * CELLS + 1;
	Vec3 corner{(middle.x - rings) * WorldMap::CHUNK, 0, (middle.z - rings) * WorldMap::CHUNK};
	if (_heights.empty() || middle != _middle) {
		_middle = middle;
		_heights.clear();
		for (int row = 0; row < side; row++)
			for (int column = 0; column < side; column++) _heights.push_back(float(_stage.terrain.height(corner.x + column * STEP, corner.z + row * STEP)));
		_lowest = *std::min_element(_heights.begin(), _heights.end());
	}

	auto mesh = std::make_shared<MeshData>();
	auto y    = [&](int column, int row) { return double(_heights[size_t(clamp(row, 0, side - 1)) * size_t(side) + size_t(clamp(column, 0, side - 1))]); };
	for (int row = 0; row < side; row++)
		for (int column = 0; column < side; column++) {
			double dx = (y(column + 1, row) - y(column - 1, row)) / (2 * STEP), dz = (y(column, row + 1) - y(column, row - 1)) / (2 * STEP);
			Colour c  = TerrainChunk::color_for(y(column, row), std::hypot(dx, dz), Terrain::WATER_Y);
			mesh->points.emplace_back(column * STEP, y(column, row), row * STEP);
			mesh->normals.push_back(glm::normalize(glm::vec3(-dx, 1, -dz)));
			mesh->uvs.push_back(TerrainChunk::patches(corner.x + column * STEP, corner.z + row * STEP));
			mesh->colours.emplace_back(c.r, c.g, c.b, 1);
		}
	auto stands = [&](int column, int row) {
		return column >= 0 && row >= 0 && column < side - 1 && row < side - 1 && built({middle.x - rings + column / CELLS, middle.z - rings + row / CELLS});
	};
	for (int row = 0; row + 1 < side; row++)
		for (int column = 0; column + 1 < side; column++) {
			if (stands(column, row)) continue;
			uint32_t a = uint32_t(row * side + column), b = a + 1, c = a + uint32_t(side), d = c + 1;
			mesh->indices.insert(mesh->indices.end(), {a, b, c, b, d, c});
			// The long edges of this coarse land don't fit the short ones of the detailed ground. So a strip hangs down
			// from its edge and closes the gaps.
			struct { bool open; uint32_t from, to; } edges[] = {
				{stands(column, row - 1), a, b}, {stands(column, row + 1), d, c}, {stands(column - 1, row), c, a}, {stands(column + 1, row), b, d}};
			for (auto& edge : edges)
				if (edge.open) hang(*mesh, edge.from, edge.to);
		}

	if (_cloth) _cloth->remove_now();
	if (mesh->indices.empty()) return;
	_cloth = _stage.root().make<MeshNode>("FarLand", Form::made(mesh), material, corner);
	_cloth->showing.casts_shadow = false;
}
