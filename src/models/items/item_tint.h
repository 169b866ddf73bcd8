// What the words of an item's id say about it: "frost_axe" is an axe, and as blue as frost.
#pragma once
#include "core/colour.h"
#include "core/stable_hash.h"

#include <string>
#include <string_view>
#include <vector>

// The words between the "_" of an id, to be looked up in tables whose rows have `words`, separated by blanks.
class IdWords {
public:
	explicit IdWords(std::string_view id);

	// The first row, in table order, that has one of our words; else the first that ends one of them or, from five letters
	// on, begins one. So "iron_swordfish" is iron before it is a fish. Words with "_" are looked for in the whole id, words
	// with "=" before them ("=ice") only as they are. Null when nothing fits.
	template <class Rows>
	auto find(const Rows& table) const -> decltype(&*std::begin(table)) {
		for (bool whole : {true, false})
			for (auto& row : table)
				if (fits(row.words, whole)) return &row;
		return nullptr;
	}

private:
	std::string              _id;
	std::vector<std::string> _words;

	bool fits(std::string_view words, bool whole) const;
};

// Whether one of the words, separated by blanks, stands anywhere in the id, also inside another.
bool id_names(std::string_view id, std::string_view words);

// Of the rows `of_kind` the first that has one of its `words` anywhere in the id. Those without words take the rest: where
// there are several, the id's letters decide, the same everywhere. Null when there is none.
template <class Rows, class Test>
auto row_for(const Rows& table, std::string_view id, Test of_kind) -> decltype(&*std::begin(table)) {
	std::vector<decltype(&*std::begin(table))> rest;
	for (auto& row : table) {
		if (!of_kind(row)) continue;
		if (!*row.words) rest.push_back(&row);
		else if (id_names(id, row.words)) return &row;
	}
	if (rest.empty()) return nullptr;
	return rest[id.empty() ? 0 : static_cast<size_t>(StableHash::fnv31(id)) % rest.size()];
}

namespace ItemTint {

bool   has_tone(std::string_view id);
Colour tone_of(std::string_view id, const Colour& or_else);  // as the table has it
// `base`, so far on its way to the id's tone, and calmed; without a tone unchanged. `lively`: as strong as petals and gems.
Colour blend(const Colour& base, std::string_view id, double share, bool lively = false);

}  // namespace ItemTint
