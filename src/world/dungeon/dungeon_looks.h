// What tells one dungeon from another in the dark: things along its walls and under its ceiling.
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
	std::span<const Piece> wall;     // stands with its back (−z) to a wall
	std::span<const Piece> corner;
	std::span<const Piece> ceiling;  // hangs from its origin
	int                    walls = 5, hanging = 3;  // of them in a room, more in a hall
	std::string            stone = "stonewall";     // what the walls are made of
	std::span<const Piece> crest = wall;            // on the gate, seen from afar
};

const DungeonLook& dungeon_look(std::string_view dungeon);  // edited dungeons get the plainest

void put_thing(Stage& stage, Node& on, std::span<const Piece> pieces, const Vec3& at, double yaw, double size = 1);

// Nothing stands where one walks or fights: all is within a step of the walls, and away from doors.
void furnish(Stage& stage, Node& room, const DungeonLook& look, const DungeonLayout& layout, int number, Random random);
