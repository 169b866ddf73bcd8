// The twelve kinds of content. Each is a struct with the values that count when a record leaves a field out. Records never
// change and live as long as GameData, so pointers to them may be kept. Keys that only the workshop needs have no field
// here: the workshop changes the records' JSON.
#pragma once
#include <array>
#include "core/colour.h"
#include "core/fields.h"
#include "core/geometry.h"

enum class Kind { Items, Monsters, Quests, Skills, Jobs, Recipes, Wanderers, Guide, Zones, Npcs, Dungeons, Achievements };
inline constexpr int KINDS = 12;

std::string_view kind_key(Kind kind);  // "items", …
std::optional<Kind> kind_of_key(std::string_view key);

struct Record {
	std::string id, name, desc;
	bool missing = false;  // this record stands in for an id that the content doesn't have (any more)

	bool empty() const { return id.empty(); }
};

struct Span {
	int64_t low = 0, high = 0;
	friend bool operator==(const Span& a, const Span& b) { return a.low == b.low && a.high == b.high; }
};

struct ItemCount {
	std::string item;
	int64_t     count = 1;
};

struct Item : Record {
	std::string type;  // weapon, shield, armor, accessory, tool, potion, food, fish, seed, egg, material
	std::string slot;  // "" = by type
	int         req_level = 1;
	int         atk = 0, def = 0;
	std::string shape, held_tone, gear_shape, gear_tone;  // "" = guessed from id and name
	int         grade = 1;    // 0..10
	int         dur_max = 0;  // 0 = by grade
	int64_t     price = 0;
	bool        shop = false, paid = false;
	int         heal = 0, mana = 0;
	std::string buff, cure, effect, pet, mount;
	std::string crop;  // what a seed becomes
	int         grow = 60, yield = 1;  // s, pieces
};

struct Drop {
	std::string item;
	double      chance = 0;  // how often this row pays out in a kill, on average, before the level's factor; may exceed 1
	Span        count{1, 1};
};

struct Monster : Record {
	int         level = 1, difficulty = 1;
	bool        boss = false;
	std::string zone;
	int64_t     hp = 10;  // before the level's factor
	int         atk = 1;
	int         poise = 0;  // 0 = derived
	std::string ai;
	double      range = 8, bolt_speed = 14, charge_speed = 16;
	std::string summons;
	int         summon_max = 3;
	Span        gold;
	std::vector<Drop> drops;

	bool leaves(std::string_view item) const;  // can it drop this item?
};

struct Reward {
	int64_t exp = 0, gold = 0;
	Counts  items;
	bool empty() const { return exp == 0 && gold == 0 && items.empty(); }
};

struct Quest : Record {
	std::string giver;
	int         req_level = 1;
	std::string type;  // hunt, collect, job_advance
	std::string title, target, dialogue;
	int64_t     count = 1;
	int         tier = 1;
	Reward      reward;
	std::string flag;
	bool        repeatable = false;
	int         count_base = 8;
	double      exp_scale = 1, gold_scale = 1;
};

struct Skill : Record {
	std::string job = "novice";  // a job, "novice", or "none" for everybody
	int         req_level = 1;
	int         power = 100;
	std::vector<std::string> tags;
	std::string source;

	bool tagged(std::string_view tag) const;
};

// Opens a hidden job. Rules nest through "all" and "any".
struct UnlockRule {
	std::string type;  // "always" for an empty object; a rule with a misspelt type is never fulfilled
	std::vector<UnlockRule> all, any;
	std::string flag, id, item, key, hint;
	int64_t     count = 1;
	int         level = 1;
};

struct JobCondition {
	std::string type, id, skill;
	int64_t     count = 1;
	int         level = 0;  // 0 = the type's own
	int         difficulty = 0;
	std::string how, touch;  // `touch`: the same for fingers, where `how` names keys
	std::string desc = "조건 미달";
};

struct Job : Record {
	int         tier = 1;
	std::string base;
	int         req_level = 1;
	double      growth = 1;
	bool        hidden = false;
	std::optional<UnlockRule>   unlock_by;
	std::optional<JobCondition> condition;
	std::vector<std::string>    unlocks;
};

struct Recipe : Record {
	std::string result;
	int64_t     count = 1;
	std::string station = "smith";
	int         req_level = 1;
	int64_t     gold = 0;
	Counts      materials;
};

struct Wanderer : Record {
	struct Errand {
		std::string item, line;
		int64_t     count = 1;
	};
	struct Hidden : Errand {
		std::string title = "히든 퀘스트", reward_line, flag;
	};
	std::string hello;
	std::vector<Errand> quests;
	std::optional<Hidden> hidden;
	std::string look, voice, gender;
};

struct GuideChapter : Record {
	std::string title;
	std::vector<std::string> lines;
	std::vector<std::string> touch, pad;  // what players with a touch screen or a gamepad read in place of the same line; "" or missing: no difference
};

struct Zone : Record {
	Vec3        origin{0};
	double      radius = 30;
	Colour      color{0.44, 0.68, 0.35};
	std::string tex = "grass";
	int         grass = 0, tree = 0, rock = 0;
	int         mobs = 0;  // how many monsters it has; 0: a number that fits its size
	bool        dead = false;
	std::string dungeon;
	std::optional<std::array<int, 2>> levels;  // lowest, highest; only when the record gives both
};

struct Npc : Record {
	std::string role = "quest";
	Vec3        pos{0, 1, 0};
	std::string building;
	std::vector<std::string> services;  // at least one
	std::string look, voice, gender;
};

struct DungeonDef : Record {
	int         rooms = 5;
	std::string entrance_side = "s";
	std::string zone;  // the hunting zone in which it is; "": it stands alone at x, z
	double      x = 0, z = 0;
	std::vector<std::string> mobs;
	std::string boss;
	int         boss_kills = 0;
	bool        hidden = false, reveal_night = false;
	std::string reveal_clear, key_item;
	int         level_min = 1;
	std::vector<ItemCount> reward;
	int64_t     reward_gold = 0;
	Colour      wall_color{0.23, 0.23, 0.27}, accent_color{0.5, 0.66, 0.85};
	std::string floor_tex = "stonewall";
};

struct Achievement : Record {
	std::string kind = "kills", target;
	int64_t     count = 1;
	bool        hidden = false;
	Reward      reward;
	std::string title;
};

// Reads one record. Its id is `id`, even when the JSON says otherwise.
template <class T>
T read_record(const std::string& id, const Json& json);
// Makes the record that is returned for an id that the content doesn't have.
template <class T>
T placeholder(const std::string& id);

bool is_html_colour(std::string_view text);  // "#" and 3, 4, 6 or 8 hex digits
void fields(Fields& f, Skill& skill);  // also stand in saves, learned and taken
void fields(Fields& f, Quest& quest);
