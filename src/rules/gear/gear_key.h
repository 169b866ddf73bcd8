// The short text that tells what a hand holds or a body wears: "shape:tone:item". Peers get it without the item.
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
// Of the first rule that has one of its words anywhere in the item's id or name; null when none has.
const char* guess(std::span<const WordRule> rules, const Item& item);
