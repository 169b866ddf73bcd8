// The endless grid of squares of 120 m. Away from the village each square holds at most one site: a high field with
// monsters, a healing lake, or a wild field with a plot of land. What is where follows from the square's numbers alone, so
// all players find the same world.
#pragma once
#include <compare>
#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/geometry.h"

struct Monster;
template <class T>
class Table;

// A square of the grid; +x is east, +z south.
struct Chunk {
	int x = 0, z = 0;
	auto operator<=>(const Chunk&) const = default;
};
int distance(Chunk a, Chunk b);  // in squares; a diagonal step counts as one

struct MapSite {
	std::string kind   = "home";  // "home", "unlivable", "high_field", "healing" or "wild"
	std::string name;
	int         level  = 1;       // of its monsters
	double      radius = 0;       // m
	Vec3        center{0, 0, 0};  // y = 0
	Chunk       chunk;
};

class WorldMap {
public:
	static constexpr double CHUNK      = 120.0;  // m
	static constexpr int    VIEW_RINGS = 1;      // sites are built this far around the player
	static constexpr int    KEEP_RINGS = 2;      // and removed beyond this

	static Chunk              chunk_of(double x, double z);
	static Vec3               chunk_center(Chunk chunk);
	static int                ring(Chunk chunk) { return distance(chunk, {}); }
	static std::vector<Chunk> chunks_around(Chunk center, int rings);  // row by row

	// Names of squares. These functions need no WorldMap object.
	static std::string compass_of(Chunk chunk);   // "북동" seen from the village, "" for the village itself
	static std::string field_label(Chunk chunk);  // of a chunk without a site
	static int         sector_spot(Chunk chunk);  // its number among the squares of its ring that lie in the same direction
	static std::string place_name(Chunk chunk, const std::string& kind, int level = 1);

	// Can one live around this point? Set once when the world starts, before anything else is asked of the map.
	std::function<bool(Vec3 center)> habitable;

	void reserve_area(Vec3 center, double radius);  // keeps the map's sites away from a place made by hand
	void clear_reserved() { _reserved.clear(); }
	bool is_reserved(Chunk chunk) const { return _reserved.count(chunk) > 0; }

	// Fixes the kind of a square where the player owns land, so that it stays the same even if the rules change.
	void pin_site(Chunk chunk, const std::string& kind);
	void clear_pins() { _pins.clear(); }
	bool is_pinned(Chunk chunk) const { return _pins.count(chunk) > 0; }

	MapSite site_for(Chunk chunk) const;

	// The ordinary monsters whose levels are nearest to `level`, in an order that is the same for all players.
	static std::vector<const Monster*> pick_monsters(const Table<Monster>& monsters, int level, size_t count = 3);

private:
	bool livable(Chunk chunk) const;

	std::set<Chunk>               _reserved;
	std::map<Chunk, std::string>  _pins;
	mutable std::map<Chunk, bool> _livable;  // answers of `habitable`, which is slow to ask and always says the same
};
