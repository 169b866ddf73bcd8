#include "rules/land/terrain.h"

#include <algorithm>
#include <cmath>

#include "core/stable_hash.h"

namespace {

constexpr double FLAT_CELL = 64.0;

// The land is fully tamed within 420 m of the origin, and wild from 760 m.
constexpr double HOME_FLAT = 420.0;
constexpr double HOME_FADE = 760.0;

// Plain arithmetic, which every machine rounds alike.
double flat_length(double x, double z) { return std::sqrt(x * x + z * z); }

int cell_of(double at) { return int(std::floor(at / FLAT_CELL)); }

Noise layer(const char* name, double wave_length, int octaves) {
	return Noise(StableHash::fnv31(std::string("durung:terrain:") + name), 1.0 / wave_length, octaves);
}

// Digs the ground down to the water's bed, but never raises ground that is deeper already, like the sea's.
double dig(double ground, double bed, double share) { return std::min(ground, blend(ground, bed, share)); }

// r^1.7 from square roots alone, which every machine rounds alike; std::pow may differ in the last bit.
double sharpen(double r) {
	double power = r, root = r;
	for (int bit : {1, 0, 1, 1, 0, 0, 1, 1, 0, 0, 1, 1}) {  // 0.7 in binary
		root = std::sqrt(root);
		if (bit) power *= root;
	}
	return power;
}

}  // namespace

Terrain::Terrain()
	: _continent(layer("continent", 900, 2)),
	  _hills(layer("hills", 150, 4)),
	  _steep_hills(layer("hills_steep", 70, 3)),
	  _ridge_mask(layer("ridge_mask", 900, 2)),
	  _ridge(layer("ridge", 420, 2)),
	  _river(layer("river", 520, 2)),
	  _lake(layer("lake", 300, 3)) {}

double Terrain::raw_height(double x, double z) const {
	double home = 1.0 - smoothstep(HOME_FLAT, HOME_FADE, flat_length(x, z));
	double away = 1.0 - home;

	// The land round the village is always far from the sea.
	double inland   = blend(_continent.at(x, z), 0.75, home);
	double sea      = blend(-16.0, 0.6, std::clamp((inland + 0.85) / 0.63, 0.0, 1.0));
	double land     = 3.2 + 4.6 * _hills.at(x, z);
	if (away > 0) land += 7.2 * smoothstep(0.1, 0.8, _steep_hills.at(x, z)) * away;
	double landness = smoothstep(-0.34, -0.06, inland);
	double low      = blend(sea, land, landness);

	// Ridges rise where their noise crosses zero.
	double ridge = 0.0;
	double mask  = smoothstep(0.12, 0.62, _ridge_mask.at(x, z));
	if (mask > 0) {
		double crest = std::max(0.0, 1.0 - std::abs(_ridge.at(x, z)));
		ridge = mask * sharpen(crest) * 48.0 * (1.0 - 0.92 * home) * landness * landness;
	}

	// Rivers and lakes cut only into low ground, away from home, and never through a ridge.
	double wet = away * (1.0 - smoothstep(1.5, 9.0, ridge));
	if (wet > 0) {
		double river = wet * (1.0 - smoothstep(3.5, 11.0, low));
		if (river > 0) low = dig(low, -2.6, river * (1.0 - smoothstep(0.0, 0.045, std::abs(_river.at(x, z)))));
		double lake = wet * (1.0 - smoothstep(4.5, 11.0, low));
		if (lake > 0) low = dig(low, -3.6, lake * smoothstep(0.6, 0.78, _lake.at(x, z)));
	}

	double ground = low + ridge;
	return blend(ground, std::max(ground, 0.6), home);
}

Terrain::Pull Terrain::pull_at(double x, double z) const {
	Pull strongest;
	auto cell = _index.find({cell_of(x), cell_of(z)});
	if (cell == _index.end()) return strongest;
	for (const Flat* flat : cell->second) {
		double away = flat_length(x - flat->center.x, z - flat->center.y);
		double pull = 1.0 - smoothstep(flat->radius, flat->radius + flat->falloff, away);
		if (pull > strongest.weight || (pull == strongest.weight && strongest.flat && flat->order < strongest.flat->order)) strongest = {flat, pull};
	}
	return strongest;
}

// Its shore winds: far out to the west, near in the east, where people build.
double Terrain::hollow(const Flat& flat, double x, double z) {
	constexpr double DEEP = 2.1, BANK = 7;  // m
	double dx = x - flat.center.x, dz = z - flat.center.y, away = flat_length(dx, dz);
	if (flat.pond <= 0 || away > flat.pond + 3) return 0;
	double east = away > 0 ? dx / away : 0, toward = std::max(east, 0.0);
	double edge = flat.pond + 1.5 - 1.3 * toward * toward - 0.5 * (4 * east * east - 3) * east;
	double deep = std::clamp(flat.target - WATER_Y - 0.1, 0.0, DEEP);  // not dug so deep that the sea would fill it: the sea's surface continues below all land
	return deep * smoothstep(0, BANK, edge - away);
}

double Terrain::height(double x, double z) const {
	const Pull   pull = pull_at(x, z);
	const double raw  = pull.weight < 1 ? raw_height(x, z) : 0;  // it takes most of the time
	return pull.flat ? blend(raw, pull.flat->target, pull.weight) - hollow(*pull.flat, x, z) : raw;
}

double Terrain::water(double x, double z) const {
	Pull pull = pull_at(x, z);
	return pull.flat && hollow(*pull.flat, x, z) > 0 ? pull.flat->target - POND_DOWN : WATER_Y;
}

double Terrain::slope(double x, double z, double step) const {
	double dx = height(x + step, z) - height(x - step, z);
	double dz = height(x, z + step) - height(x, z - step);
	return flat_length(dx, dz) / (2 * step);
}

double Terrain::depth(double x, double z) const { return std::max(0.0, water(x, z) - height(x, z)); }
bool   Terrain::is_water(double x, double z) const { return height(x, z) < water(x, z); }
Vec3   Terrain::snap(Vec3 at, double lift) const { return {at.x, height(at.x, at.z) + lift, at.z}; }

bool Terrain::chunk_habitable(Vec3 center, double radius) const {
	constexpr double STEP     = 3.0;
	constexpr Vec2   PROBES[] = {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {.7, .7}, {-.7, .7}, {.7, -.7}, {-.7, -.7}};
	for (Vec2 probe : PROBES) {
		double x = center.x + radius * probe.x;
		double z = center.z + radius * probe.y;
		double y = raw_height(x, z);
		if (y < SHORE_Y || y > MOUNTAIN_Y) return false;
		double dx = raw_height(x + STEP, z) - raw_height(x - STEP, z);
		double dz = raw_height(x, z + STEP) - raw_height(x, z - STEP);
		if (flat_length(dx, dz) / (2 * STEP) > MAX_SLOPE) return false;
	}
	return true;
}

double Terrain::site_height(Vec3 center) const { return ::snap(raw_height(center.x, center.z), 0.5); }

template <class Visit>
void Terrain::each_cell(const Flat& flat, Visit visit) {
	double reach = std::max(0.0, flat.radius + flat.falloff);
	int    x1    = cell_of(flat.center.x + reach);
	int    z1    = cell_of(flat.center.y + reach);
	for (int z = cell_of(flat.center.y - reach); z <= z1; z++)
		for (int x = cell_of(flat.center.x - reach); x <= x1; x++) visit(Cell{x, z});
}

void Terrain::register_flat(const std::string& key, Vec3 center, double radius, double target, double falloff, double pond) {
	auto [place, fresh] = _flats.try_emplace(key);
	Flat& flat = place->second;
	if (fresh) {
		flat.order = _next_order++;
	} else {
		each_cell(flat, [&](Cell cell) {
			auto& there = _index[cell];
			there.erase(std::remove(there.begin(), there.end(), &flat), there.end());
			if (there.empty()) _index.erase(cell);
		});
	}
	flat = {{center.x, center.z}, radius, falloff, target, pond, flat.order};
	each_cell(flat, [&](Cell cell) { _index[cell].push_back(&flat); });
}

void Terrain::clear_flats() {
	_index.clear();
	_flats.clear();
	_next_order = 0;
}
