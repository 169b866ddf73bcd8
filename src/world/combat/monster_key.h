// The name by which all players of a room know a monster: the place where it lives, and its number there,
// "rabbit_meadow#7".
#pragma once
#include "core/text.h"

#include <optional>

struct MonsterKey {
	std::string place;
	int64_t     slot = 0;

	std::string text() const { return fill("%s#%d", place, slot); }

	static std::optional<MonsterKey> read(std::string_view text) {  // nothing for a monster that only this game knows
		const size_t mark = text.rfind('#');
		MonsterKey   key;
		if (mark == text.npos || !read_whole(text.substr(mark + 1), key.slot)) return {};
		key.place = text.substr(0, mark);
		return key;
	}
};
