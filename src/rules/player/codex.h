// The collection book and the achievements of the character.
#pragma once
#include "core/signal.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

class Guild;

class Codex : public Tracked {
public:
	static constexpr const char* FISH_IDS[] = {
		"fish_minnow", "fish_crucian", "fish_carp", "fish_catfish", "fish_trout", "fish_bass", "fish_snakehead", "fish_eel", "fish_piranha",
		"fish_sturgeon", "fish_moonfish", "fish_ghost_carp", "fish_lantern_deep", "fish_dragon_carp", "fish_golden", "fish_megalodon",
		"old_boot", "rusty_can"};

	Signal<const Achievement*> unlocked;  // a listener must pay its reward
	Signal<> changed;

	Codex(const GameData& data, const Guild& guild) : _data(data), _guild(guild) {}

	bool  see_item(const std::string& item);  // true when new
	Texts see_many(const Texts& items);       // returns those that are new
	Texts sync_inventory(const Inventory& bag);
	bool  has_seen(std::string_view item) const { return _seen.has(item); }

	int monster_seen(const CharacterState& state) const;
	int monster_total() const { return static_cast<int>(_data.monsters.size()); }
	int item_seen() const;
	int item_total() const { return static_cast<int>(_data.items.size()); }
	int fish_seen() const;
	int fish_total() const { return static_cast<int>(std::size(FISH_IDS)); }
	double fill_ratio(const CharacterState& state) const;

	struct Line { std::string id, name, desc; int64_t now = 0, goal = 1; bool done = false, hidden = false; };
	int64_t progress_of(const Achievement& achievement, const Character& who) const;
	int64_t goal_of(const Achievement& achievement) const { return std::max<int64_t>(1, achievement.count); }
	Line    line_of(const Achievement& achievement, const Character& who) const;
	bool    is_done(std::string_view achievement) const { return _done.has(achievement); }
	std::vector<const Achievement*> check(const Character& who);  // done since the last check
	int     done_count() const;
	int     ach_total() const { return static_cast<int>(_data.achievements.size()); }

	CodexRecord to_save() const;
	void from_save(const CodexRecord& saved);
	void reset() { from_save({}); }

private:
	using Set = OrderedMap<bool>;

	const GameData& _data;
	const Guild&    _guild;
	Set _seen, _done;
	std::string _unknown;
};
