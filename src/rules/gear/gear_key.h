// A short text that says what a hand holds or a body wears: "shape:tone:item". Other players get it without the item.
#pragma once
#include <span>
#include <string>
#include <string_view>

struct Item;

struct GearKey {
	std::string shape = "none", tone, id;

	std::string text() const;
	static GearKey split(std::string_view key);  // missing parts are ""
};

struct WordRule {
	const char* result;
	const char* words;  // separated by blanks
};
// names_of gives the item's id and name in small letters; names_one tells whether one of `words`, which are separated by
// blanks, occurs anywhere in them.
std::string names_of(const Item& item);
bool        names_one(const std::string& names, std::string_view words);
// The result of the first rule that has one of its words in the item's id or name; null when none has.
const char* guess(std::span<const WordRule> rules, const Item& item);
