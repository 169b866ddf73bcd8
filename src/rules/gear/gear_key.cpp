#include "rules/gear/gear_key.h"
#include "core/text.h"
#include "rules/content/records.h"

std::string GearKey::text() const {
	const std::string key = shape + ":" + tone;
	return id.empty() ? key : key + ":" + id;
}

GearKey GearKey::split(std::string_view key) {
	const std::vector<std::string> parts = ::split(key, ":");
	const auto part = [&](size_t i) { return i < parts.size() ? parts[i] : ""; };
	return {part(0), part(1), part(2)};
}

const char* guess(std::span<const WordRule> rules, const Item& item) {
	const std::string text = lower(item.id + " " + item.name);
	for (const WordRule& rule : rules)
		for (const std::string& word : split(rule.words, " ", false))
			if (contains(text, word)) return rule.result;
	return nullptr;
}
