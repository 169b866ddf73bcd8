// The draws that lay a dungeon out and fill it and the tower's floors. The same text always rolls the same numbers, and
// changing the arithmetic would move every dungeon of the game.
#pragma once
#include <cstdint>
#include <string_view>

#include "core/stable_hash.h"

class DungeonDice {
public:
	explicit DungeonDice(std::string_view seed) : _state(uint32_t(StableHash::fnv(seed))) {}

	double roll() {  // [0, 1)
		_state = _state * 1664525u + 1013904223u;
		return (_state >> 8) / 16777216.0;
	}

private:
	uint32_t _state;
};
