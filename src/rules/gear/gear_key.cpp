#include "rules/gear/gear_key.h"

#include "core/text.h"
#include "rules/content/records.h"

#include <algorithm>

std::string GearKey::text() const {
	const std::string key = shape + ":" + tone;
	return id.empty() ? key : key + ":" + id;
}

GearKey GearKey::split(std::string_view key) {
	const std::vector<std::string> parts = ::split(key, ":");
	const auto part = [&](size_t i) { return i < parts.size() ? parts[i] : ""; };
	return {part(0), part(1), part(2)};
}

std::string names_of(const Item& item) { return lower(item.id + " " + item.name); }

bool names_one(const std::string& names, std::string_view words) {
	const auto all = split(words, " ", false);
	return std::any_of(all.begin(), all.end(), [&](const std::string& word) { return contains(names, word); });
}

const char* guess(std::span<const WordRule> rules, const Item& item) {
	const std::string names = names_of(item);
	for (const WordRule& rule : rules)
		if (names_one(names, rule.words)) return rule.result;
	return nullptr;
}
