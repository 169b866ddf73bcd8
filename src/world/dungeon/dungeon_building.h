// The walls of a dungeon as they stand in the world: dark rooms under one hill, with a door at the front and one at the
// back. Doors that open, monsters and treasure are the scene's (dungeon_scene).
#pragma once
#include "core/handle.h"
#include "engine/scene/node.h"
#include "rules/content/records.h"
#include "rules/dungeon/dungeon_layout.h"

struct Stage;

struct DungeonBuilding {
	static constexpr double CEILING = 5.2, HALL = 8.2;  // m; a boss needs room above its head

	Node&                     root;    // at the dungeon's origin; holds all the rest
	std::vector<Handle<Node>> inside;  // of each room, with the corridor that leads to it: what only those see who are in there
	Handle<Node>              porch;

	struct Dark {
		Handle<Node> node;
		int          from, to;  // rooms, or one of the layout's outsides
	};
	std::vector<Dark> dark;  // stands in each doorway, for when one side of it isn't drawn

	static DungeonBuilding build(Stage& stage, const DungeonDef& def, const DungeonLayout& layout, const Vec3& origin);
};

// A door in the frame of one of the layout's doors.
Node& hang_door(Stage& stage, Node& root, const DungeonDef& def, const DungeonLayout::Door& door);
