// What the words in an item's id say about its look: "frost_axe" is an axe in the blue of frost.
#pragma once
#include "core/colour.h"
#include "core/stable_hash.h"

#include <string>
#include <string_view>
#include <vector>

// The words of an id, which are separated by "_". They are looked up in tables whose rows have `words`, separated by
// blanks.
class IdWords {
public:
	explicit IdWords(std::string_view id);

	// Finds the row for an id. First choice is the first row that has exactly one of the id's words. Otherwise it is the
	// first row with a word that ends a word of the id or, if it has five letters or more, begins one. So "iron_swordfish"
	// is found as iron before it is found as a fish. Words with "_" are searched in the whole id; words with "=" in front
	// ("=ice") count only when they are equal. Null when nothing fits.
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

// True when one of `words`, which are separated by blanks, occurs anywhere in the id, even inside another word.
bool id_names(std::string_view id, std::string_view words);

// Finds, among the rows for which `of_kind` is true, the first that has one of its `words` anywhere in the id. Rows
// without words are for all other ids: when there are several, the letters of the id choose one, the same on every
// machine. Null when there is no row.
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
// `base`, mixed with the colour that the id's words name; `share` tells how far. Without such a word it stays unchanged.
// `lively`: in strong colours, for petals and gems.
Colour blend(const Colour& base, std::string_view id, double share, bool lively = false);

}  // namespace ItemTint
