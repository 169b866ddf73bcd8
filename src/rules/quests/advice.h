// What could be done next: where to hunt, what to wear, what to learn, and every way to come by an item.
#pragma once
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Advice {

struct Ground {
	const Zone* zone;
	int fit = 0, total = 0;    // how many of its monsters have a fitting level, and how many there are
	int low = 0, high = 0;     // their levels
};
std::vector<Ground> best_zones(int level, const GameData& data, size_t count = 3);
std::string_view    danger_of(int level, int low, int high);  // "알맞음" and the like
std::string         warning(int level, const Vec3& at, const GameData& data);  // what to say before a hunting zone that is far too dangerous; "" elsewhere

std::vector<const Item*>  next_gear(int level, const Table<Item>& items, size_t count = 3);  // not wearable yet, the nearest first
std::vector<GearSlot>     empty_slots(const WornItems& worn);
std::vector<const Quest*> open_quests(int level, const Table<Quest>& quests, const Texts& completed, std::string_view active = "");  // without repeatable errands, whose records are only patterns

// A job, the job on which it builds, and so on down to the first. Stops when a job comes up twice.
std::vector<std::string> job_line(const std::string& job, const Table<Job>& jobs);

struct Skills { std::vector<const Skill*> now, soon; };
Skills skills_for(int level, const Texts& jobs, const GameData& data);

struct Shortfall {
	Counts  missing;
	int64_t gold = 0;
	int     levels = 0;

	bool can() const { return missing.empty() && gold == 0 && levels == 0; }
};
Shortfall craft_shortfall(const Character& who, const Recipe& recipe);
std::vector<const Recipe*> used_in(const std::string& item, const Table<Recipe>& recipes);

struct Source {
	std::string_view kind;  // "사냥"
	std::string      text;  // ready to show
	const Recipe*    recipe = nullptr;
};
// What the game gives away. No table of the content lists these things.
struct Gifts {
	std::vector<ItemCount> roulette;
	std::string_view       tutorial;
};
std::vector<Source> item_sources(const std::string& item, const GameData& data, const Gifts& gifts = {});

}  // namespace Advice
