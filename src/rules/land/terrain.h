// How high the ground is at any place. Seven layers of seeded noise make sea, hills, ridges, rivers and lakes; the land
// near the origin is kept gentle and dry. On top of that come flats: discs that pull the ground to one height, so that
// village, hunting zones, dungeons and map sites stand level. A flat can hold a pond.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/geometry.h"
#include "core/noise.h"

class Terrain {
public:
	static constexpr double WATER_Y    = -1.2;  // the sea, everywhere
	static constexpr double MOUNTAIN_Y = 26.0;
	static constexpr double SHORE_Y    = 0.0;   // lower ground is beach: too wet to live on
	static constexpr double MAX_SLOPE  = 0.9;   // rise over run: steeper ground is no place to live

	Terrain();
	Terrain(const Terrain&) = delete;  // can't be copied: its index points into its own flats
	Terrain& operator=(const Terrain&) = delete;

	double height(double x, double z) const;      // m: the ground on which everything stands
	double raw_height(double x, double z) const;  // without flats
	double levelled(double x, double z) const { return pull_at(x, z).weight; }  // 1 on a flat, 0 in the wild
	double slope(double x, double z, double step = 2.0) const;
	double water(double x, double z) const;       // the height of the water's surface: of the sea, or of the pond at this place
	double depth(double x, double z) const;       // of the water; 0 on land
	bool   is_water(double x, double z) const;
	Vec3   snap(Vec3 at, double lift = 0.0) const;

	// Is this good ground to live on? Judged by the noise alone, as if there were no flats yet.
	bool   chunk_habitable(Vec3 center, double radius = 24.0) const;
	double site_height(Vec3 center) const;

	static constexpr double POND_DOWN = 0.3;  // m from a pond's banks down to its water

	// Where several flats overlap, only the strongest counts there; among equals, the one that was registered first.
	// Registering a flat again keeps its place in that order. `pond`: m from the middle to the shore, 0 for dry land.
	void   register_flat(const std::string& key, Vec3 center, double radius, double target, double falloff = 40.0, double pond = 0.0);
	bool   has_flat(const std::string& key) const { return _flats.count(key) > 0; }
	size_t flat_count() const { return _flats.size(); }
	void   clear_flats();

private:
	struct Flat {
		Vec2   center{0, 0};
		double radius = 0, falloff = 0, target = 0, pond = 0;
		int    order  = 0;
	};
	using Cell = std::pair<int, int>;
	struct Pull {
		const Flat* flat = nullptr;
		double      weight = 0;
	};
	Pull pull_at(double x, double z) const;  // of the strongest flat
	static double hollow(const Flat& flat, double x, double z);  // m that the pond's bed is below the flat at this place

	template <class Visit>
	static void each_cell(const Flat& flat, Visit visit);

	Noise _continent, _hills, _steep_hills, _ridge_mask, _ridge, _river, _lake;

	std::map<std::string, Flat>            _flats;
	std::map<Cell, std::vector<const Flat*>> _index;  // the flats that reach each cell of 64 m, so that a question looks only at those near by
	int                                    _next_order = 0;
};

// The ground that one sees and walks on is straight between samples 2.5 m apart, so a body may stand a little below
// Terrain::height. These functions tell when it has really sunk into the ground.
namespace Footing {
inline bool   is_buried(double center_y, double ground_y) { return center_y < ground_y - 1.5; }
inline bool   fell_out(double center_y, double spawn_y) { return center_y < spawn_y - 40.0; }
inline double mob_spawn_y(double ground_y, double capsule_height) { return ground_y + capsule_height / 2 + 0.3; }
inline bool   is_swim_depth(double depth, double ground_y, double water_y) { return depth > 0.35 && ground_y < water_y; }
}  // namespace Footing
