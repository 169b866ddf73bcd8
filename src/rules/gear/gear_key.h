// The short text that tells what a hand holds or a body wears: "shape:tone:item". Peers get it without the item.
#pragma once
#include <string>
#include <string_view>

struct GearKey {
	std::string shape = "none", tone, id;

	std::string text() const;
	static GearKey split(std::string_view key);  // missing parts are ""
};

// Rules that guess from words: the first rule wins that has one of its words anywhere in "id name", lower case.
struct WordRule {
	const char* result;
	const char* words;  // separated by blanks
};
bool matches(const WordRule& rule, std::string_view text);
