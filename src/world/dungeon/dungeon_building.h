// The building of a dungeon: dark rooms under one hill, with a door at the front and one at the back. Everything that
// changes (doors that open, monsters, treasure) is done by DungeonScene.
#pragma once
#include "core/handle.h"
#include "engine/scene/node.h"
#include "rules/content/records.h"
#include "rules/dungeon/dungeon_layout.h"

#include <deque>
#include <functional>

struct Stage;

struct DungeonBuilding {
	static constexpr double CEILING = 5.2, HALL = 8.2;  // m; a boss needs room above its head

	Node&                     root;    // at the dungeon's origin; holds all the rest
	std::vector<Handle<Node>> inside;  // the parts of each room, and of the corridor to it, that can only be seen from inside
	Handle<Node>              porch;

	struct Dark {
		Handle<Node> node;
		int          from, to;  // numbers of rooms, or one of the layout's constants for "outside"
	};
	std::vector<Dark> dark;  // one in each doorway, shown when the room behind it isn't drawn

	// The steps that build it, one for each frame. All that they are given must stay where it is until the last step has run.
	static std::deque<std::function<void()>> steps(Stage& stage, const DungeonDef& def, const DungeonLayout& layout, DungeonBuilding& made);
};

// Hangs a door into one of the layout's doorways.
Node& hang_door(Stage& stage, Node& root, const DungeonDef& def, const DungeonLayout::Door& door);
