#include "world/land/terrain_stream.h"

#include <algorithm>

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/terrain.h"
#include "rules/life/fishing.h"
#include "world/stage.h"

namespace {

constexpr int    ROWS_A_FRAME = 8;
constexpr double UNDERFOOT    = 8;                      // m of ground that are built first, round somebody who arrives
constexpr double PLOT_PAD     = Realty::PLOT_HALF + 8;  // a plot with the way round it

// What is drawn of a square, the finest first. Nobody sees the difference from where a coarser one takes over.
std::shared_ptr<const MeshData> picture(const TerrainChunk::Mesh& whole, int cells) {
	constexpr struct { TerrainChunk::Slack slack; double off; } STEPS[] = {{{0.5, 0.16}, 0}, {{0.14, 0.07}, 0.5}, {{0.015, 0.025}, 0.14}};
	std::shared_ptr<MeshData> mesh;
	for (auto& step : STEPS) {
		auto [points, normals, uvs, colours, indices] = TerrainChunk::thinned(whole, cells, step.slack);
		auto finer = std::make_shared<MeshData>(MeshData{std::move(points), std::move(normals), std::move(uvs), std::move(colours), std::move(indices), mesh, step.off});
		mesh = std::move(finer);
	}
	return mesh;
}

bool free_standing(const GameData& data, const DungeonDef& dungeon) { return !data.zones.has(dungeon.zone); }

}  // namespace

std::vector<Vec2> road_directions(const GameData& data) {
	std::vector<Vec2> roads;
	for (auto& zone : data.zones) {
		Vec2   toward{zone.origin.x, zone.origin.z};
		double far = glm::length(toward);
		if (far > 0.001) roads.push_back(toward / far);
	}
	return roads;
}

void TerrainStream::level_handmade_places() {
	Terrain&        terrain = _stage.terrain;
	WorldMap&       map     = _stage.map;
	const GameData& data    = _stage.game.data;

	map.clear_reserved();
	terrain.clear_flats();
	terrain.register_flat("village", {0, 0, 0}, 95, 0, 70);
	for (auto& zone : data.zones) {
		map.reserve_area(zone.origin, zone.radius);
		terrain.register_flat("zone:" + zone.id, zone.origin, zone.radius + 8, 0, 34);
	}
	for (auto& dungeon : data.dungeons) {
		Vec3   origin = Dungeon::origin(data, dungeon);
		double radius = _stage.dungeons.of(dungeon).radius;
		if (free_standing(data, dungeon)) map.reserve_area(origin, radius);
		terrain.register_flat("dungeon:" + dungeon.id, origin, radius + 6, 0, 30);
	}
	map.habitable = [&terrain](Vec3 center) { return terrain.chunk_habitable(center); };
}

void TerrainStream::open() {
	_cells    = _stage.light() ? 24 : 48;
	_rings    = _stage.light() ? 1 : 2;
	_material = _stage.models.terrain_mat("grass");
	level_sites_around({}, 2);
	for (Chunk chunk : WorldMap::chunks_around({}, 1)) build_whole(chunk);
	while (!_bare.empty()) draw_next();
}

void TerrainStream::level_site(Chunk chunk) {
	std::string key = fill("site:%d:%d", chunk.x, chunk.z);
	if (_stage.terrain.has_flat(key)) return;
	MapSite site = _stage.map.site_for(chunk);
	if (site.kind == "home" || site.kind == "unlivable") return;
	_stage.terrain.register_flat(key, site.center, std::max(site.radius, PLOT_PAD) + 6, _stage.terrain.site_height(site.center), 26,
	                             site.kind == "healing" ? site.radius * Fishing::LAKE : 0);
}

void TerrainStream::level_sites_around(Chunk chunk, int rings) {
	for (Chunk near : WorldMap::chunks_around(chunk, rings)) level_site(near);
}

void TerrainStream::follow(const Vec3& player) {
	Chunk here = WorldMap::chunk_of(player.x, player.z);
	level_sites_around(here, _rings + 1);
	_changed |= here != std::exchange(_here, here);

	for (Chunk chunk : WorldMap::chunks_around(here, _rings))
		if (!_ground.count(chunk) && std::find(_queue.begin(), _queue.end(), chunk) == _queue.end()) _queue.push_back(chunk);

	const size_t gone = std::erase_if(_ground, [&](auto& square) {
		const bool stays = distance(square.first, here) <= _rings + 1 || distance(square.first, {}) <= 1;  // the village always stays, because villagers walk there
		if (!stays) square.second->remove_later();
		return !stays;
	});
	if (gone) _changed = true;
	std::erase_if(_bare, [&](auto& square) { return !_ground.count(square.chunk); });
	std::erase_if(_queue, [&](Chunk chunk) { return distance(chunk, here) > _rings + 1; });
	std::erase_if(_sampling, [&](auto& job) { return distance(job.first, here) > _rings + 1; });

	std::stable_sort(_queue.begin(), _queue.end(), [&](Chunk a, Chunk b) { return distance(a, here) < distance(b, here); });
}

void TerrainStream::tick() {
	look_far();
	next_rows();
	while (waiting() > 0 && !stands_round(_stage.body.world_at()) && _stage.building_ms() > 0) next_rows();  // after a jump
}

bool TerrainStream::stands_round(const Vec3& at) const {
	const std::vector<Chunk> near = WorldMap::chunks_around(WorldMap::chunk_of(at.x, at.z), _rings - 1);
	return std::all_of(near.begin(), near.end(), [&](Chunk chunk) { return drawn(chunk); });
}

bool TerrainStream::drawn(Chunk chunk) const {
	return _ground.count(chunk) > 0 && std::none_of(_bare.begin(), _bare.end(), [&](auto& square) { return square.chunk == chunk; });
}

void TerrainStream::next_rows() {
	if (!_bare.empty()) return draw_next();
	if (_queue.empty()) return;
	Chunk chunk = _queue.front();
	if (_ground.count(chunk)) {
		_queue.erase(_queue.begin());
		_sampling.erase(chunk);
		return;
	}
	auto& heights = _sampling.try_emplace(chunk, chunk, _cells).first->second;
	heights.sample([&](double x, double z) { return _stage.terrain.height(x, z); }, ROWS_A_FRAME);
	if (!heights.done()) return;

	build(std::move(heights));
	_queue.erase(_queue.begin());
	_sampling.erase(chunk);
}

// The height on which feet stand, taken from the mesh. Terrain::height jumps by metres where two levelled places meet; the
// mesh has a slope there.
double TerrainStream::surface(double x, double z) const {
	auto square = _ground.find(WorldMap::chunk_of(x, z));
	if (square == _ground.end()) return _stage.terrain.height(x, z);
	Vec3 middle = square->second->at() + square->second->colliders()[0].at;
	return square->second->colliders()[0].heights->surface(x - middle.x, z - middle.z);
}

void TerrainStream::build_now(const Vec3& at) {
	Chunk here = WorldMap::chunk_of(at.x, at.z);
	level_sites_around(here, 2);
	for (double x : {-UNDERFOOT, UNDERFOOT})
		for (double z : {-UNDERFOOT, UNDERFOOT})
			if (Chunk chunk = WorldMap::chunk_of(at.x + x, at.z + z); !_ground.count(chunk)) build_whole(chunk);
}

void TerrainStream::build_whole(Chunk chunk) {
	TerrainChunk::Heights heights(chunk, _cells);
	heights.sample([&](double x, double z) { return _stage.terrain.height(x, z); });
	build(std::move(heights));
}

void TerrainStream::build(TerrainChunk::Heights heights) {
	int  side  = heights.cells + 1;
	auto solid = std::make_shared<GroundHeights>(GroundHeights{side, side, heights.step(), heights.y});

	constexpr double HALF = WorldMap::CHUNK / 2;
	Chunk            c    = heights.chunk;
	_ground[c] = &_stage.root().make<StaticBody>(fill("terrain_%d_%d", c.x, c.z), std::vector{Collider::ground(solid, {HALF, 0, HALF})},
	                                             Vec3{c.x * WorldMap::CHUNK, 0, c.z * WorldMap::CHUNK});
	_bare.push_back(std::move(heights));
}

void TerrainStream::draw_next() {
	const TerrainChunk::Heights square = std::move(_bare.front());
	_bare.erase(_bare.begin());
	auto mesh = picture(TerrainChunk::mesh(square, [this](double x, double z) { return _stage.terrain.water(x, z); }), square.cells);
	_ground.at(square.chunk)->make<MeshNode>("Ground", Form::made(mesh), _material).showing.casts_shadow = false;  // shadows of the ground itself would only be seen in mountains at dawn
	_changed = true;
}

void TerrainStream::look_far() {
	if (!std::exchange(_changed, false)) return;
	_far.spread(_here, _rings + 1, [this](Chunk chunk) { return drawn(chunk); }, _material);
}

void TerrainStream::snow_line(double y) {
	if (!_material || std::abs(y - _snow_line) < 0.05) return;
	_snow_line = y;
	_material->set("snow_line", y);
}
