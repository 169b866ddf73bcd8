#include "rules/life/gathering.h"
#include <algorithm>
#include "core/stable_hash.h"
#include "core/text.h"

const std::vector<Gathering::Source>& Gathering::sources() {
	static const std::vector<Source> SOURCES = {
		{"ore", "광맥", "광석", "pick", "곡괭이", 4, 14, 45, "캤다", "깡!", {
			{"copper_ore", 34, 1, 3, 1}, {"coal_lump", 26, 1, 3, 1}, {"iron_ore", 22, 1, 2, 1}, {"silver_ore", 14, 1, 2, 2},
			{"crystal_shard", 9, 1, 1, 2}, {"upgrade_stone", 10, 1, 1, 2}, {"gold_ore", 6, 1, 1, 3}, {"mythic_ore", 1, 1, 1, 3}}},
		{"wood", "나무", "나무", "axe", "도끼", 5, 10, 60, "베었다", "퍽!", {
			{"log_oak", 40, 1, 3, 1}, {"bark_strip", 26, 1, 2, 1}, {"tree_resin", 16, 1, 2, 1},
			{"log_hard", 14, 1, 2, 2}, {"heartwood", 6, 1, 1, 3}, {"living_sap", 3, 1, 1, 3}}},
	};
	return SOURCES;
}

const Gathering::Source* Gathering::source(std::string_view kind) {
	for (const Source& row : sources())
		if (row.kind == kind) return &row;
	return nullptr;
}

int Gathering::tier_of(std::string_view zone) {
	constexpr struct { std::string_view zone; int tier; } RICH[] = {
		{"bandit_ridge", 2},  {"under_prison", 2},     {"frost_highland", 2}, {"coral_shore", 2}, {"clockwork_ruins", 2},
		{"ashen_volcano", 3}, {"isolated_dungeon", 3}, {"void_rift", 3}};
	for (const auto& row : RICH)
		if (row.zone == zone) return row.tier;
	return 1;
}

int Gathering::hits_needed(const Source& source, int tier) { return source.hits + tier - 1; }
int Gathering::exp_of(const Source& source, int tier) { return source.exp * tier; }

std::string Gathering::blocked_reason(const Source* source, std::string_view hand_shape) {
	if (!source) return "여기선 캘 게 없어.";
	if (hand_shape == source->tool) return "";
	return fill("%s를 손에 들어야 해! (가방에서 %s를 장착)", source->tool_name, source->tool_name);
}

Counts Gathering::roll(const Source& source, int tier, std::string_view seed) {
	std::vector<const Find*> finds;
	int64_t total = 0;
	for (const Find& row : source.finds) {
		if (row.tier > tier) continue;
		finds.push_back(&row);
		total += row.weight;
	}
	if (total <= 0) return {};

	const int64_t hash = StableHash::fnv(seed);
	int64_t target = hash % total;
	for (const Find* row : finds) {
		if ((target -= row->weight) >= 0) continue;
		return {{row->item, row->low + hash / 7 % (row->high - row->low + 1)}};
	}
	return {};
}

std::string Gathering::swing_text(const Source& source, int hit, int need) { return fill("%s  (%d/%d)", source.noise, hit, need); }

std::string Gathering::done_text(const Source& source, const Counts& got_by_name) {
	std::vector<std::string> parts;
	for (const auto& [name, count] : got_by_name) parts.push_back(fill("%s x%d", name, count));
	return fill("%s를 %s! %s", source.name, source.verb, join(parts, " / "));
}
