#include "world/land/wild_scenes.h"

#include <algorithm>
#include <span>

#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/terrain.h"
#include "rules/land/terrain_chunk.h"
#include "rules/land/vegetation.h"
#include "rules/settings/graphics_presets.h"
#include "world/land/landmarks.h"
#include "world/land/terrain_stream.h"
#include "world/land/zone_decor.h"
#include "world/stage.h"
#include "world/village/roads.h"

namespace {

constexpr int    ACROSS  = 6;                          // scenes on a square's side
constexpr double CELL    = WorldMap::CHUNK / ACROSS;   // m from one scene to the next
constexpr double VILLAGE = 62;                         // m: nearer to the village, greenery.cpp plants
constexpr double HIGHEST = 20, BEACH = -0.1;
constexpr double LOW_SEEN = 34;  // m

constexpr Colour OAK{0.34, 0.55, 0.26}, YOUNG{0.5, 0.66, 0.3}, BIRCH{0.6, 0.7, 0.32}, DEEP{0.24, 0.44, 0.24}, OLIVE{0.44, 0.5, 0.28};
constexpr Colour MAY{0.9, 0.88, 0.8}, ROSE{0.82, 0.5, 0.56}, GORSE{0.84, 0.72, 0.24};

struct Row {
	Growth what;
	int    least, most;
	double out;            // m from the scene's middle
	double small, large;   // sizes
	Colour leaf;
};
struct Scenery {
	std::span<const Row>    plants;
	int                     stones = 0;
	double                  stone  = 1;   // size of the largest
	int                     flowers = 0;
	std::span<const Colour> petals = {};
	int                     grass  = 0;   // blades, thick and high
	double                  dry    = 0;   // which ground it prefers: -1 wet .. 1 dry
};

constexpr Colour POPPIES[] = {{0.86, 0.24, 0.16}, {0.9, 0.36, 0.2}}, BLUEBELLS[] = {{0.42, 0.44, 0.86}, {0.6, 0.5, 0.9}};
constexpr Colour DAISIES[] = {{0.97, 0.96, 0.9}, {0.95, 0.86, 0.36}}, HEATHER[] = {{0.72, 0.42, 0.66}, {0.84, 0.6, 0.76}};

constexpr Row OAKS[]     = {{Growth::Oak, 2, 4, 7, 0.85, 1.35, OAK}, {Growth::Bush, 4, 7, 8, 0.7, 1.3, DEEP}, {Growth::Stump, 0, 1, 8, 0.8, 1.2, OAK}};
constexpr Row BIRCHES[]  = {{Growth::Birch, 4, 7, 6, 0.8, 1.25, BIRCH}, {Growth::Bush, 1, 3, 7, 0.6, 1.0, YOUNG}};
constexpr Row HEDGE[]    = {{Growth::Thorn, 4, 7, 5.5, 0.7, 1.15, MAY}, {Growth::Bush, 3, 5, 6, 0.7, 1.2, OAK}};
constexpr Row ROSES[]    = {{Growth::Thorn, 2, 4, 4, 0.6, 1.0, ROSE}, {Growth::Bush, 2, 4, 5, 0.6, 1.0, DEEP}};
constexpr Row HEATH[]    = {{Growth::Thorn, 2, 4, 6, 0.5, 0.8, GORSE}, {Growth::Bush, 3, 6, 7, 0.5, 0.9, OLIVE}};
constexpr Row FALLEN[]   = {{Growth::Log, 1, 1, 2, 0.9, 1.4, DEEP}, {Growth::Stump, 1, 2, 5, 0.8, 1.3, OAK}, {Growth::Bush, 3, 5, 5, 0.6, 1.0, DEEP}};
constexpr Row LONELY[]   = {{Growth::Oak, 1, 1, 1, 1.5, 1.9, OAK}, {Growth::Bush, 2, 3, 5, 0.6, 0.9, OAK}};
constexpr Row SNAGS[]    = {{Growth::Snag, 1, 2, 4, 0.8, 1.3, OLIVE}, {Growth::Log, 0, 1, 5, 0.8, 1.1, OLIVE}, {Growth::Bush, 2, 4, 6, 0.6, 1.0, OLIVE}};
constexpr Row SCRUB[]    = {{Growth::Bush, 3, 5, 6, 0.7, 1.1, YOUNG}};

constexpr Scenery SCENES[] = {
	{OAKS,    1, 0.9, 0,   {},        60, -0.4},
	{BIRCHES, 0, 1,   40,  DAISIES,   40, 0.1},
	{HEDGE,   1, 0.7, 0,   {},        50, -0.2},
	{ROSES,   3, 1.3, 30,  DAISIES,   30, 0},
	{HEATH,   5, 1.9, 90,  HEATHER,   0,  0.6},
	{FALLEN,  1, 0.8, 50,  BLUEBELLS, 60, -0.5},
	{LONELY,  2, 0.9, 60,  POPPIES,   60, 0.3},
	{SNAGS,   4, 1.7, 0,   {},        40, 0.6},
	{SCRUB,   6, 2.2, 0,   {},        40, 0.2},
	{SCRUB,   0, 1,   170, BLUEBELLS, 70, -0.6},
	{SCRUB,   1, 0.8, 170, POPPIES,   70, 0.5},
};

// Is this place in the way of a dungeon or of its gate? `at` is counted from the dungeon's origin.
bool covers(const DungeonLayout& dungeon, const Vec3& at, double margin) {
	if (std::hypot(at.x, at.z) > dungeon.radius + margin) return false;
	if (std::hypot(at.x - dungeon.entrance.x, at.z - dungeon.entrance.y) < 6 + margin) return true;
	for (int room = 0; room < int(dungeon.rooms.size()); room++)
		if (dungeon.distance_to(room, at.x, at.z) < margin) return true;
	return false;
}

}  // namespace

bool open_land(Stage& stage, const MapSite& site, double x, double z, double margin) {
	const GameData& data = stage.game.data;
	const Vec3      at{x, 0, z};
	if (std::hypot(x, z) < VILLAGE + margin) return false;
	for (auto& zone : data.zones)
		if (flat_distance(at, zone.origin) < zone.radius + 3 + margin) return false;
	for (auto& dungeon : data.dungeons)
		if (covers(stage.dungeons.of(dungeon), at - Dungeon::origin(data, dungeon), 9 + margin)) return false;
	if (site.kind == "wild" && flat_distance(at, site.center) < Realty::PLOT_HALF * 1.3 + 2 + margin) return false;
	if ((site.kind == "healing" || site.kind == "high_field") && flat_distance(at, site.center) < site.radius + 3 + margin) return false;
	return true;
}

namespace {

struct Ground {
	Stage&                       stage;
	MapSite                      site;
	const std::vector<Road>&     roads;
	const std::vector<Landmark>& great;

	bool free(double x, double z, double margin) const {
		double y = stage.terrain.height(x, z);
		if (y > HIGHEST || y < BEACH || stage.terrain.slope(x, z) > 0.5) return false;
		return open_land(stage, site, x, z, margin) && !on_road(roads, x, z, 1 + margin) &&
		       std::none_of(great.begin(), great.end(), [&](auto& landmark) { return flat_distance(landmark.at, {x, 0, z}) < landmark.reach + 1 + margin; });
	}
};

// Chooses the kind of scene that fits this ground best; some luck makes neighbours differ.
const Scenery& choose(const Vec3& at, Random& random) {
	double         dry  = TerrainChunk::dryness(at.x, at.z) * 1.6, best = 1e9;
	const Scenery* found = SCENES;
	for (auto& scene : SCENES) {
		double miss = std::abs(scene.dry - dry) + random.real() * 1.3;
		if (miss < best) best = miss, found = &scene;
	}
	return *found;
}

Scatter::Spot spot_near(const Ground& ground, const Vec3& middle, double out, double size, Random& random) {
	double round = random.real() * TAU, away = std::sqrt(random.real()) * out;
	Vec3   at    = middle + Vec3{std::cos(round), 0, std::sin(round)} * away;
	double yaw = random.real() * TAU, mix = random.real();
	return {ground.stage.terrain.snap(at, -0.06 * size), yaw, size, mix};
}

// Where the land goes under water: reeds on the shore, and water lilies before them.
void plant_shore(const Ground& ground, const Vec3& middle, Random& random, std::vector<Grown>& plants) {
	constexpr int    TRIES = 22;
	constexpr double OUT = 12, DEEP = 2.6;  // m
	for (int i = 0; i < TRIES; i++) {
		Scatter::Spot spot = spot_near(ground, middle, OUT, random.real(0.7, 1.35), random);
		double        deep = Terrain::WATER_Y - spot.pos.y;
		if (!open_land(ground.stage, ground.site, spot.pos.x, spot.pos.z)) continue;
		if (deep > -0.2 && deep < 0.8) plants.push_back({Growth::Reeds, spot, {}});
		if (deep < 0.8 || deep > DEEP || i % 3) continue;
		spot.pos.y = Terrain::WATER_Y + 0.05;
		plants.push_back({Growth::Lily, spot, i % 2 ? Colour{1, 0.97, 0.9} : Colour{1, 0.74, 0.84}});
	}
}

void set_row(const Ground& ground, int row, Chunk chunk, Node& holder, Node& low) {
	Stage&                     stage = ground.stage;
	std::vector<Grown>         plants;
	std::vector<Scatter::Spot> stones;
	auto                       height = [&stage](double x, double z) { return stage.ground.surface(x, z); };
	for (int column = 0; column < ACROSS; column++) {
		Random random(StableHash::fnv31(fill("scene:%d:%d:%d", chunk.x, chunk.z, row * ACROSS + column)));
		double x = (column + random.real(0.25, 0.75)) * CELL, z = (row + random.real(0.25, 0.75)) * CELL;
		Vec3   middle{chunk.x * WorldMap::CHUNK + x, 0, chunk.z * WorldMap::CHUNK + z};
		if (stage.terrain.height(middle.x, middle.z) < BEACH) {
			plant_shore(ground, middle, random, plants);
			continue;
		}
		const Scenery& scene = choose(middle, random);
		if (!ground.free(middle.x, middle.z, 0)) continue;

		for (auto& kind : scene.plants)
			for (int64_t left = random.whole(kind.least, kind.most); left > 0; left--) {
				double size = random.real(kind.small, kind.large);
				Grown  one{kind.what, spot_near(ground, middle, kind.out, size, random), kind.leaf};
				if (ground.free(one.spot.pos.x, one.spot.pos.z, 0.5)) plants.push_back(one);
			}
		for (int i = 0; i < scene.stones; i++) {
			Scatter::Spot stone = spot_near(ground, middle, 4.5, scene.stone / (1 + 0.5 * i), random);
			if (ground.free(stone.pos.x, stone.pos.z, 0.5)) stones.push_back(stone);
		}
		auto bare = [&](double px, double pz) { return !open_land(stage, ground.site, px, pz); };
		if (int heads = int(scene.flowers * std::min(stage.gfx.grass, 1.0)); heads > 0)
			show_near(low.add(flower_field(stage.models, middle, 6.5, heads, random, {scene.petals.begin(), scene.petals.end()}, bare, height)), LOW_SEEN);
		if (int blades = Vegetation::grass_count(scene.grass, stage.gfx.grass); blades > 0)
			show_near(low.add(grass_field(stage.models, middle, 7, blades, random, {0.46, 0.64, 0.36}, height, bare)), LOW_SEEN);
	}
	if (!plants.empty()) holder.add(growth_batch(stage.models, plants, stage.gfx.far_plane));
	if (!stones.empty()) holder.add(rock_batch(stage.models, stones, {0.5, 0.49, 0.46}, stage.gfx.far_plane));
}

}  // namespace

void set_wild_scenes(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& holder, Node& low) {
	auto roads = std::make_shared<std::vector<Road>>(plan_roads(stage.game.data));
	auto great = std::make_shared<std::vector<Landmark>>(plan_landmarks(stage.game.data));
	for (int row = 0; row < ACROSS; row++)
		jobs.add(chunk, [=, &stage, &holder, &low] { set_row({stage, stage.map.site_for(chunk), *roads, *great}, row, chunk, holder, low); });
}
