// The random numbers that shape and fill dungeons and the tower's floors. The same text always gives the same numbers.
// Don't change the arithmetic: it would change every dungeon in the game.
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
