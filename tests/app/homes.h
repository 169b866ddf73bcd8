// Three houses as somebody would build them by hand, block by block.
#pragma once
#include "rules/home/building.h"

// Collects blocks in a map from cell to value, with helpers for floors, walls, doors and roofs
// that the three houses below share. A later put() is meant to replace what lies in the cell, so
// order matters: walls and roof first, then door, windows and holes cut into them. Sizes are half
// widths round the middle: 4 and 3 give 9 by 7 blocks. The front looks towards +z, and the ground
// floor lies at y 0.
struct HandBuilt {
	Building::Blocks blocks;

	void put(int x, int y, int z, const char* kind, int rot = 0) { blocks[Building::key_of({x, y, z})] = Building::make_value(Building::kind_by_id(kind), rot); }
	void take(int x, int y, int z) { blocks.erase(Building::key_of({x, y, z})); }
	void slab(int half_wide, int half_deep, int y, const char* kind) {
		for (int x = -half_wide; x <= half_wide; x++)
			for (int z = -half_deep; z <= half_deep; z++) put(x, y, z, kind);
	}
	// Only the outer ring is filled: half sizes 4 and 3 take 28 cells a layer, 4 of them corners.
	void walls(int half_wide, int half_deep, int from, int to, const char* kind, const char* corner) {
		for (int y = from; y <= to; y++)
			for (int x = -half_wide; x <= half_wide; x++)
				for (int z = -half_deep; z <= half_deep; z++)
					if (bool side = std::abs(x) == half_wide, front = std::abs(z) == half_deep; side || front) put(x, y, z, side && front ? corner : kind);
	}
	// Call it after walls(), which would fill the opening again. `z` is the row of the front wall.
	void door(int z) {  // with a torch on either side and a step before it
		put(0, 1, z, "door", 2);
		take(0, 2, z);
		for (int x : {-1, 1}) put(x, 2, z + 1, "torch");
		put(0, 0, z + 1, "stairs");
	}
	// Each step is one higher and one row further in from both sides. With a half depth of 3 and y
	// 4, the slopes start at z -3 and 3 and meet at z 0, y 7; the gable closes the ends between
	// them.
	void roof(int half_wide, int half_deep, int y, const char* kind, const char* gable) {
		for (int step = 0; step <= half_deep; step++)
			for (int x = -half_wide; x <= half_wide; x++)
				for (int z = -half_deep + step; z <= half_deep - step; z++)
					if (std::abs(z) == half_deep - step) put(x, y + step, z, kind);
					else if (std::abs(x) == half_wide) put(x, y + step, z, gable);
	}
};

inline Building::Blocks cottage_with_a_garden() {
	HandBuilt home;
	home.slab(4, 3, 0, "stone");
	home.walls(4, 3, 1, 3, "plank", "log");
	home.roof(4, 3, 4, "thatch", "plank");
	home.door(3);
	for (int x : {-3, -2, 2, 3}) home.put(x, 2, 3, "glass"), home.put(x, 0, 4, "pot");
	for (int z : {-1, 0, 1}) home.put(-4, 2, z, "glass"), home.put(4, 2, z, "glass");
	// The gap at x 0 lies in line with the door.
	for (int x = -8; x <= 7; x++)
		if (x != 0) home.put(x, 0, 8, "fence");
	struct { int x, z; const char* kind; } inside[] = {{-2, -2, "bed"}, {0, -2, "shelf"}, {2, -2, "stove"}, {0, 0, "rug"}, {3, 0, "table"}, {3, 1, "chair"}, {-3, 1, "lamp"}};
	for (auto& one : inside) home.put(one.x, 1, one.z, one.kind);
	return home.blocks;
}

inline Building::Blocks tower_of_stone() {
	HandBuilt home;
	home.slab(3, 3, 0, "stone");
	home.walls(3, 3, 1, 6, "stone", "log");
	// One smaller than the walls, so it fills the inside and leaves them whole.
	home.slab(2, 2, 4, "plank");
	home.door(3);
	for (int y : {2, 5})
		for (int i : {-1, 1}) home.put(-3, y, i, "glass"), home.put(3, y, i, "glass"), home.put(i, 5, 3, "glass");
	// Every second cell of the outer ring gets a block: (3, 3) does, (3, 2) doesn't, 12 in all.
	for (int x = -3; x <= 3; x++)
		for (int z = -3; z <= 3; z++)
			if ((x + z) % 2 == 0 && (std::abs(x) == 3 || std::abs(z) == 3)) home.put(x, 7, z, "stone");
	// The stairs rise from (2, 1, 1) to (2, 3, -1), and the upper floor is opened above each of
	// them.
	for (int i = 0; i < 3; i++) home.put(2, 1 + i, 1 - i, "stairs"), home.take(2, 4, 1 - i);
	for (int x : {-2, 2}) home.put(x, 3, 4, "banner");
	for (int y : {1, 5}) home.put(-1, y, 0, "lamp");
	return home.blocks;
}

inline Building::Blocks hall_of_logs() {
	HandBuilt home;
	home.slab(6, 3, 0, "plank");
	home.walls(6, 3, 1, 3, "log", "stone");
	home.roof(6, 3, 4, "roof", "log");
	home.door(3);
	for (int x : {-4, -3, 3, 4}) home.put(x, 2, -3, "glass"), home.put(x, 2, 3, "glass");
	// Replaces a gable block, so it must follow roof().
	for (int x : {-6, 6}) home.put(x, 5, 0, "glass");
	for (int x : {-4, 0, 4}) home.put(x, 1, 0, "lamp");
	for (int x : {-3, -1, 1, 3}) home.put(x, 1, 0, "table"), home.put(x, 1, 1, "chair", 2);
	home.put(5, 1, -2, "stove");
	return home.blocks;
}
