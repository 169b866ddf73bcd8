// Houses of blocks on one's own land: which kinds of blocks there are, where each may stand, ready-made houses, and where
// a body finds room. A plot is a grid of cells of 1 m. `Land::blocks` holds the blocks as they were saved, which may be
// from an old or broken save: read them with `placed`.
#pragma once
#include <optional>
#include <span>

#include "core/colour.h"
#include "core/geometry.h"
#include "core/result.h"
#include "rules/character/character_state.h"

namespace Building {

inline constexpr int    HALF = 9, HEIGHT = 8;  // x and z run from -9 to 8, y from 0 to 7
inline constexpr int    ROTATIONS  = 4;        // clockwise seen from above: 0 looks north, 1 east, 2 south, 3 west
inline constexpr size_t MAX_BLOCKS = 900;

using Blocks = OrderedMap<std::string>;  // cell "x,y,z" → kind, or "kind@turns"

struct Category {
	std::string_view id, name;
};
inline constexpr Category CATEGORIES[] = {{"wall", "벽·바닥"}, {"furniture", "가구"}, {"decor", "꾸미기"}};

struct BlockKind {
	const char* id;
	const char* name;
	const char* category;
	const char* tex;    // the picture on it; "" for none: then a cube is drawn as glass
	Colour      tint;
	const char* shape;  // of the furniture, "" for a cube
	bool        rotates, solid;
	std::optional<Colour> light;
};
std::span<const BlockKind> kinds();              // in the order of the palette. A pick is an index into this list
int         wrapped(int64_t index);         // turns any number into a valid pick, counting round and round
const BlockKind& kind_by_id(std::string_view id);  // for an unknown id: the plank
std::string_view category_name(std::string_view category);
int         next_category(int pick);        // the first kind of the next category

struct Cell {
	int x = 0, y = 0, z = 0;
	bool operator==(const Cell&) const = default;
};
std::string         key_of(Cell cell);
std::optional<Cell> cell_of_key(std::string_view key);  // none for what is no cell of the grid
Cell                to_cell(const Vec3& local);         // of a point, seen from the plot's origin
inline Vec3         cell_center(Cell cell) { return {cell.x + 0.5, cell.y + 0.5, cell.z + 0.5}; }
bool                in_bounds(Cell cell);

struct Block {
	const BlockKind* kind;
	int         rot = 0;
};
Block       parse_value(std::string_view value);
std::string make_value(const BlockKind& kind, int rot = 0);

struct Placed : Block {
	Cell cell;
};
std::vector<Placed> placed(const Blocks& blocks);  // what can stand: cells of the grid, MAX_BLOCKS at most

struct Edit : Result {
	Cell  cell;
	Block block{};
};
Edit place(Land& land, Cell cell, const BlockKind& kind, int rot = 0);
Edit remove(Land& land, Cell cell);

// At which block the player looks: the first cell on the line of sight that holds a block, solid or not, and the free cell
// just before it. The ground counts as well. `from` is relative to the plot's origin; a block in the very first cell is
// ignored, because the eye is in it.
struct Aim {
	std::optional<Cell> block;
	Cell                place;
};
Aim aim(const Blocks& blocks, const Vec3& from, const Vec3& way, double reach = 7);  // m

struct Blueprint {
	const char* id;
	const char* name;
	int         w, d, h;
	const char* wall;
	const char* roof;
	const char* floor;
};
std::span<const Blueprint> blueprints();
const Blueprint& blueprint_by_id(std::string_view id);            // for an unknown id: the hut
Blocks           blueprint_blocks(const Blueprint& house, int rot = 0);

struct House : Result {
	Texts keys;  // the cells it took
};
House blueprint_place(Land& land, const Blueprint& house, int rot = 0);                      // round the middle of the plot
int   blueprint_undo(Land& land, const Texts& keys, const Blueprint& house, int rot = 0);   // returns how many blocks it has removed; blocks that were changed since then stay

// Is there room for a body in this column? Bodies stand on layer 1: on the floor of a house, or on the ground where there
// is none.
bool body_free(const Blocks& blocks, int x, int z);
struct Arrival {
	Cell   cell;
	double yaw = 0, lift = 0;  // m above the ground
};
// A door one block above open ground has a step before it. The step comes with the door: it isn't a block, and isn't
// saved.
bool    has_step(const Blocks& blocks, const Placed& door);
bool    step_in(const Blocks& blocks, int x, int z);  // does such a step stand in this column?
Arrival arrival_cell(const Blocks& blocks);  // in front of a door, or else near the middle

}  // namespace Building
