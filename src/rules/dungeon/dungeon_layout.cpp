#include "rules/dungeon/dungeon_layout.h"

#include <algorithm>
#include <set>

#include "core/text.h"
#include "rules/content/records.h"
#include "rules/dungeon/dungeon_dice.h"

using Room = DungeonLayout::Room;
using Door = DungeonLayout::Door;

namespace {

constexpr Side SIDES[] = {Side::North, Side::East, Side::South, Side::West};

constexpr double ROOM_MIN  = 11.0;
constexpr double ROOM_MAX  = 16.0;
constexpr double BOSS_ROOM = 18.0;

using Cell = std::pair<int, int>;

Cell cell_of(const Room& room) { return {room.column, room.row}; }

Cell neighbour(Cell cell, Side side) {
	Vec2 step = step_of(side);
	return {cell.first + int(step.x), cell.second + int(step.y)};
}

double centimetres(double v) { return snap(v, 0.01); }

// The middle of a room's wall.
Vec2 wall_middle(const Room& room, Side side) {
	Vec2 step = step_of(side);
	return {room.cx + step.x * room.hw, room.cz + step.y * room.hd};
}

Door door_in(const std::vector<Room>& rooms, int room, Side side, int to, bool locked = false) {
	Vec2 at = wall_middle(rooms[size_t(room)], side);
	return {room, side, at.x, at.y, to, locked};
}

// Places rooms along a path that wanders from one free cell to the next. Where it can't go on, it continues from an
// earlier room.
std::vector<Room> grow(int count, DungeonDice& dice) {
	int               limit = count <= 8 ? 1 : 2;  // cells on each side of the entry
	std::vector<Room> rooms = {{}};
	std::set<Cell>    taken = {{0, 0}};
	for (int here = 0; int(rooms.size()) < count && here >= 0;) {
		int  turn  = int(dice.roll() * 4) % 4;
		bool stuck = true;
		for (int k = 0; k < 4 && stuck; k++) {
			Cell next = neighbour(cell_of(rooms[size_t(here)]), SIDES[(turn + k) % 4]);
			if (std::abs(next.first) > limit || std::abs(next.second) > limit || !taken.insert(next).second) continue;
			rooms.push_back({.column = next.first, .row = next.second, .parent = here});
			here  = int(rooms.size()) - 1;
			stuck = false;
		}
		if (stuck) here--;
	}
	return rooms;
}

void size_up(std::vector<Room>& rooms, DungeonDice& dice) {
	for (Room& room : rooms) {
		double width = blend(ROOM_MIN, ROOM_MAX, dice.roll());
		double depth = blend(ROOM_MIN, ROOM_MAX, dice.roll());
		if (&room == &rooms.back()) width = depth = BOSS_ROOM;
		room.hw = centimetres(width / 2);
		room.hd = centimetres(depth / 2);
		room.cx = room.column * DungeonLayout::CELL;
		room.cz = room.row * DungeonLayout::CELL;
	}
}

// A corridor, and a door at each of its ends.
void join_to_parent(DungeonLayout& dungeon, int room) {
	const Room& to     = dungeon.rooms[size_t(room)];
	const Room& from   = dungeon.rooms[size_t(to.parent)];
	Side        side   = *std::find_if(std::begin(SIDES), std::end(SIDES), [&](Side s) { return neighbour(cell_of(from), s) == cell_of(to); });
	bool        locked = dungeon.is_boss(room);
	Door        out    = door_in(dungeon.rooms, to.parent, side, room, locked);
	Door        in     = door_in(dungeon.rooms, room, opposite(side), to.parent, locked);
	bool        along  = out.z == in.z;
	dungeon.corridors.push_back({
		.x = (out.x + in.x) / 2,
		.z = (out.z + in.z) / 2,
		.w = along ? std::abs(in.x - out.x) : DungeonLayout::CORRIDOR_W,
		.d = along ? DungeonLayout::CORRIDOR_W : std::abs(in.z - out.z),
		.along_x = along,
		.from = to.parent,
		.to = room,
	});
	dungeon.doors.push_back(out);
	dungeon.doors.push_back(in);
}

void add_porch(DungeonLayout& dungeon, Side side) {
	const Door door  = door_in(dungeon.rooms, 0, side, DungeonLayout::OUTSIDE);
	const Vec2 step  = step_of(side);
	const bool along = step.x != 0;
	dungeon.entrance_side = side;
	dungeon.entrance      = Vec2{door.x, door.z} + step * DungeonLayout::PORCH;
	dungeon.corridors.push_back({
		.x = door.x + step.x * DungeonLayout::PORCH / 2,
		.z = door.z + step.y * DungeonLayout::PORCH / 2,
		.w = along ? DungeonLayout::PORCH : DungeonLayout::CORRIDOR_W,
		.d = along ? DungeonLayout::CORRIDOR_W : DungeonLayout::PORCH,
		.along_x = along,
	});
	dungeon.doors.push_back(door);
}

// How much room there is between the outer end of the porch and the nearest other room on that side.
double room_before_porch(const DungeonLayout& dungeon, Side side) {
	const Room& entry = dungeon.rooms[0];
	for (auto& door : dungeon.doors)
		if (door.room == 0 && door.side == side) return -1e9;  // a corridor leaves there
	for (auto& room : dungeon.rooms) {
		if (cell_of(room) != neighbour(cell_of(entry), side)) continue;
		Vec2 gap = wall_middle(room, opposite(side)) - wall_middle(entry, side);
		return glm::dot(gap, step_of(side)) - DungeonLayout::PORCH;
	}
	return 1e9;
}

// On which side the entrance is: the wished one, unless other rooms stand in its way. Then it is the first side that is
// free, or the one with the most room before it.
Side open_side(const DungeonLayout& dungeon, Side wish) {
	if (room_before_porch(dungeon, wish) >= 1.0) return wish;
	return *std::max_element(std::begin(SIDES), std::end(SIDES), [&](Side a, Side b) {
		return room_before_porch(dungeon, a) < room_before_porch(dungeon, b);
	});
}

// On which side of the boss room the exit is: opposite the door through which one came in if that side is free, else the
// first free side.
std::optional<Side> exit_side(const DungeonLayout& dungeon) {
	std::set<Cell> taken;
	for (auto& room : dungeon.rooms) taken.insert(cell_of(room));

	Side way_in = Side::South;
	for (auto& door : dungeon.doors)
		if (dungeon.is_boss(door.room)) way_in = door.side;

	Cell boss    = cell_of(dungeon.rooms.back());
	auto is_free = [&](Side side) { return side != way_in && !taken.count(neighbour(boss, side)); };
	if (is_free(opposite(way_in))) return opposite(way_in);
	for (Side side : SIDES)
		if (is_free(side)) return side;
	return {};
}

}  // namespace

Vec2 step_of(Side side) {
	constexpr Vec2 STEPS[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
	return STEPS[int(side)];
}

Side opposite(Side side) { return SIDES[(int(side) + 2) % 4]; }

Side side_of(std::string_view letter) {
	return letter == "n" ? Side::North : letter == "e" ? Side::East : letter == "w" ? Side::West : Side::South;
}

double door_yaw(Side side) { return side == Side::East || side == Side::West ? PI / 2 : 0; }

DungeonLayout lay_out_dungeon(const std::string& id, int rooms, Side entrance) {
	DungeonDice   dice(id);
	DungeonLayout dungeon;
	dungeon.id    = id;
	dungeon.rooms = grow(std::clamp(rooms, 2, 12), dice);
	size_up(dungeon.rooms, dice);
	for (int i = 1; i < int(dungeon.rooms.size()); i++) join_to_parent(dungeon, i);
	add_porch(dungeon, open_side(dungeon, entrance));
	if (const std::optional<Side> back = exit_side(dungeon)) {
		dungeon.exit = door_in(dungeon.rooms, dungeon.boss_room(), *back, DungeonLayout::EXIT);
		dungeon.doors.push_back(*dungeon.exit);
	}

	double reach = glm::length(dungeon.entrance);
	for (auto& room : dungeon.rooms)
		reach = std::max(reach, std::hypot(std::abs(room.cx) + room.hw, std::abs(room.cz) + room.hd));
	dungeon.radius = centimetres(reach + 2);
	return dungeon;
}

std::vector<DungeonLayout::Ramp> DungeonLayout::ramps() const {
	std::vector<Ramp> all;
	auto add = [&](Vec2 at, Side side) {
		Vec2 step = step_of(side);
		at += step * (Ramp::LENGTH / 2);
		all.push_back({at.x, at.y, std::atan2(step.y, -step.x)});
	};
	add(entrance, entrance_side);
	if (exit) add({exit->x, exit->z}, exit->side);
	return all;
}

double DungeonLayout::distance_to(int room, double x, double z) const {
	const Room& r  = rooms[size_t(room)];
	double      dx = std::max(0.0, std::abs(x - r.cx) - r.hw);
	double      dz = std::max(0.0, std::abs(z - r.cz) - r.hd);
	return std::hypot(dx, dz);
}

int DungeonLayout::room_at(double x, double z) const {
	for (int i = 0; i < int(rooms.size()); i++)
		if (distance_to(i, x, z) == 0) return i;
	return -1;
}

const DungeonLayout& DungeonLayouts::of(const DungeonDef& def) {
	auto known = _known.find(def.id);
	if (known == _known.end())
		known = _known.emplace(def.id, lay_out_dungeon(def.id, def.rooms, side_of(def.entrance_side))).first;
	return known->second;
}

void DungeonLayouts::forget_all_but(const std::vector<std::string>& standing) {
	std::erase_if(_known, [&](auto& known) { return !holds(standing, known.first); });
}
