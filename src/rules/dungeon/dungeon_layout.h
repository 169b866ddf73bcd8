// The rooms of a dungeon: rectangles on a coarse grid, joined by straight corridors in such a way that there are no loops.
// Everything follows from the dungeon's id, so all players walk through the same rooms. Places are metres from the
// dungeon's origin; the first room is the entry, the last one the boss's.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/geometry.h"

struct DungeonDef;

enum class Side { North, East, South, West };

Vec2 step_of(Side side);                    // one metre in that direction, as x and z
Side opposite(Side side);
Side side_of(std::string_view letter);      // from "n", "e", "s" or "w"; anything else means south
double door_yaw(Side side);                 // of a frame or gate in that wall

struct DungeonLayout {
	static constexpr double CELL       = 24.0;  // between the centres of neighbouring rooms
	static constexpr double CORRIDOR_W = 4.0;
	static constexpr double DOOR_W     = 4.0;
	static constexpr double WALL_H     = 5.0;
	static constexpr double WALL_T     = 0.8;
	static constexpr double PORCH      = 7.0;   // the corridor before the entry room
	static constexpr double FLOOR_H    = 0.24;

	static constexpr int OUTSIDE = -1;  // stands for "outside", behind the entrance door
	static constexpr int EXIT    = -2;  // and behind the boss's back door

	struct Room {
		int    column = 0, row = 0;
		double cx = 0, cz = 0;  // centre
		double hw = 0, hd = 0;  // half the width along x, half the depth along z
		int    parent = -1;
	};
	struct Corridor {
		double x = 0, z = 0, w = 0, d = 0;  // centre and full size
		bool   along_x = false;
		int    from = OUTSIDE, to = 0;
	};
	struct Door {
		int    room = 0;
		Side   side = Side::South;
		double x = 0, z = 0;  // middle of the gap
		int    to     = OUTSIDE;
		bool   locked = false;  // the way to the boss
	};
	struct Ramp {
		double x = 0, z = 0, yaw = 0;  // it goes up toward its own +x
		static constexpr double LENGTH = 2.4, WIDTH = 5.2, RISE = FLOOR_H;
	};

	std::string           id;
	std::vector<Room>     rooms;
	std::vector<Corridor> corridors;  // the porch last
	std::vector<Door>     doors;      // two for each corridor, then the entrance, then the exit if there is one
	Side                  entrance_side = Side::South;
	Vec2                  entrance{0, 0};  // outer end of the porch, as x and z
	std::optional<Door>   exit;
	double                radius = 0;      // covers everything

	int  boss_room() const { return int(rooms.size()) - 1; }
	bool is_boss(int room) const { return room == boss_room(); }

	std::vector<Ramp> ramps() const;                                         // before the entrance and the exit
	int               room_at(double x, double z) const;                     // -1 outside, also in corridors
	double            distance_to(int room, double x, double z) const;       // 0 inside
};

DungeonLayout lay_out_dungeon(const std::string& id, int rooms, Side entrance);

// Keeps each dungeon's layout, since making one is slow and it is needed many times a second. When a dungeon is edited
// while its walls stand, it keeps the old layout, or walls and monsters would no longer fit together. Forget a layout when
// its walls are gone.
class DungeonLayouts {
public:
	const DungeonLayout& of(const DungeonDef& def);
	void                 forget(const std::string& id) { _known.erase(id); }
	void                 forget_all_but(const std::vector<std::string>& standing);

	std::vector<std::string> hidden;  // ids of the dungeons that don't exist today: one finds only a meadow there

private:
	std::map<std::string, DungeonLayout> _known;
};
