// What makes dungeons look different inside: the things along their walls and under their ceilings.
#pragma once
#include <span>
#include <string_view>

#include "core/random.h"
#include "models/bricks/pieces.h"
#include "rules/dungeon/dungeon_layout.h"

class Node;
struct Stage;

struct DungeonLook {
	std::string_view       dungeon;
	std::span<const Piece> wall;     // has its back (−z) to a wall
	std::span<const Piece> corner;
	std::span<const Piece> ceiling;  // its origin is at the ceiling
	int                    walls = 5, hanging = 3;  // how many of these things are in a room; a hall has more
	std::string            stone = "stonewall";     // what the walls are made of
	std::span<const Piece> crest = wall;            // things on top of the gate, which are seen from far away
};

const DungeonLook& dungeon_look(std::string_view dungeon);  // dungeons that were made in the workshop get the plainest look

void put_thing(Stage& stage, Node& on, std::span<const Piece> pieces, const Vec3& at, double yaw, double size = 1);

// Puts the things into a room: at most a step away from the walls and not near doors, so that nothing is in the way of
// walking and fighting.
void furnish(Stage& stage, Node& room, const DungeonLook& look, const DungeonLayout& layout, int number, Random random);
