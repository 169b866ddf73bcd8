#include "rules/player/codex.h"
#include <algorithm>
#include "rules/social/guild.h"

namespace {

Texts keys(const OrderedMap<bool>& set) {
	Texts all;
	for (const auto& [key, in] : set) all.push_back(key);
	return all;
}

}  // namespace

bool Codex::see_item(const std::string& item) { return !see_many({item}).empty(); }

Texts Codex::see_many(const Texts& items) {
	Texts fresh;
	for (const std::string& item : items) {
		if (item.empty() || _seen.has(item)) continue;
		_seen[item] = true;
		fresh.push_back(item);
	}
	if (!fresh.empty()) changed();
	return fresh;
}

Texts Codex::sync_inventory(const Inventory& bag) {
	Texts held;
	for (const auto& [item, count] : bag)
		if (count > 0) held.push_back(item);
	return see_many(held);
}

int Codex::monster_seen(const CharacterState& state) const {
	return static_cast<int>(std::count_if(state.kill_counts.begin(), state.kill_counts.end(), [](const auto& row) { return row.second > 0; }));
}

int Codex::item_seen() const {
	return static_cast<int>(std::count_if(_seen.begin(), _seen.end(), [&](const auto& row) { return _data.items.has(row.first); }));
}

int Codex::fish_seen() const {
	return static_cast<int>(std::count_if(std::begin(FISH_IDS), std::end(FISH_IDS), [&](const char* id) { return _seen.has(id); }));
}

double Codex::fill_ratio(const CharacterState& state) const {
	const int total = monster_total() + item_total();
	return total == 0 ? 0 : static_cast<double>(monster_seen(state) + item_seen()) / total;
}

int64_t Codex::progress_of(const Achievement& a, const Character& who) const {
	const CharacterState& state = who.state;
	if (a.kind == "kill")         return state.kill_counts.get(a.target, 0);
	if (a.kind == "kills")        return state.stat("kills");
	if (a.kind == "boss")         return state.stat("boss_kills");
	if (a.kind == "level")        return state.level;
	if (a.kind == "quest")        return static_cast<int64_t>(state.completed_quests.size());
	if (a.kind == "gold")         return who.wallet.gold;
	if (a.kind == "monster_book") return monster_seen(state);
	if (a.kind == "item_book")    return item_seen();
	if (a.kind == "fish_book")    return fish_seen();
	if (a.kind == "job")          return static_cast<int64_t>(state.job_history.size());
	if (a.kind == "guild")        return _guild.has_guild() ? _guild.level() : 0;
	if (a.kind == "stat")         return state.stat(a.target);
	return 0;
}

Codex::Line Codex::line_of(const Achievement& a, const Character& who) const {
	return {a.id, a.name, a.desc, std::min(progress_of(a, who), goal_of(a)), goal_of(a), is_done(a.id), a.hidden};
}

std::vector<const Achievement*> Codex::check(const Character& who) {
	std::vector<const Achievement*> fresh;
	for (const Achievement& achievement : _data.achievements) {
		if (is_done(achievement.id) || progress_of(achievement, who) < goal_of(achievement)) continue;
		_done[achievement.id] = true;
		fresh.push_back(&achievement);
	}
	for (const Achievement* achievement : fresh) unlocked(achievement);
	if (!fresh.empty()) changed();
	return fresh;
}

int Codex::done_count() const {
	return static_cast<int>(std::count_if(_done.begin(), _done.end(), [&](const auto& row) { return _data.achievements.has(row.first); }));
}

CodexRecord Codex::to_save() const { return {keys(_seen), keys(_done), _unknown}; }

void Codex::from_save(const CodexRecord& saved) {
	_seen.clear();
	_done.clear();
	for (const std::string& item : saved.seen) _seen[item] = true;
	for (const std::string& achievement : saved.done) _done[achievement] = true;
	_unknown = saved.unknown;
	changed();
}
