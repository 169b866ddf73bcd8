// Everything that a character remembers, in one small struct for each feature. To save something new, add a struct with
// its defaults here, and its keys and a row for it in character_state.cpp. Values in a save that this version doesn't know
// are kept.
#pragma once
#include "rules/character/belongings.h"

using Texts = std::vector<std::string>;

inline constexpr int NEVER = -99999;  // a day number before all days

// One copy of a gear item that differs from a new one. A plain copy needs no entry.
struct GearCopy {
	std::string        id;
	int                plus = 0;  // 0..20
	std::optional<int> dur;       // durability left; full when absent
	std::string        unknown;

	bool plain() const { return plus <= 0 && !dur; }
};

struct PetRecord {
	int         level = 1;  // 1..20
	int64_t     exp = 0;
	std::string nick;
	std::string unknown;
};

struct Pets {
	OrderedMap<PetRecord> owned;  // by species
	std::string     active;  // species that follows, "" for none
	std::string     unknown;
};

struct DailyTaskCard {
	int         week = 0, stamps = 0;
	bool        box = false;  // this week's box was opened
	int         day = NEVER;  // calendar day of `base` and `taken`
	Counts      base;         // the counters when the day began
	Texts       taken;        // tasks already paid today
	std::string unknown;
};

struct Crop {
	std::string seed;
	int64_t     at = 0;    // Unix seconds of planting
	double      rate = 0;  // the speed of the season in which it was planted; 0 in old saves: then the present season's counts
	std::string unknown;
};

struct Land {
	std::string             name, kind;  // kind: healing, wild
	int64_t                 price = 1200;  // what was paid; old saves don't say
	OrderedMap<std::string> blocks;      // cell "x,y,z" → kind or "kind@turns"
	OrderedMap<Crop>        crops;       // cell "x,z"
	std::string             unknown;
};

struct SeenLand {
	std::string name, kind = "healing";
	std::string unknown;
};

struct MarketBooth {
	int         slot = -1;  // rented stall, 0..7; -1 for none
	int         day = NEVER;  // game day of the rent, not a calendar day
	Counts      goods;
	std::string unknown;
};

struct RouletteRecord {
	int         day = NEVER;  // calendar day of the last spin
	int         spins = 0, streak = 0, total = 0;
	std::string unknown;
};

struct AttendanceCard {
	int              day = NEVER;  // calendar day of the last stamp
	int              stamps = 0, streak = 0, cycles = 0, total = 0;
	std::vector<int> marks;  // streak lengths already paid in this streak
	std::string      unknown;
};

struct MountRecord {
	bool        riding = false;
	std::string unknown;
};

struct BagSlot {
	std::string id;
	int64_t     count = 0;
	std::string unknown;
};

// Buff or debuff during a boss fight.
struct CastWatch {
	bool   started = false, kept = true;
	double until = 0;  // game clock by which the next cast is due
};

struct DungeonRun {
	std::string dungeon;
	int         swings = 0, hits = 0, detected = 0;
	bool        boss = false, eclipse = false;
	CastWatch   buff, debuff;
	double      begun = 0;  // game clock
};

struct PartyApplications {
	int              day = NEVER;  // game day
	std::vector<int> used;         // numbers of the party advertisements that the character has answered on that day
	std::string      unknown;
};

struct WandererRecord {
	int                        done = 0;  // errands finished
	bool                       hidden_done = false;
	std::optional<std::string> taken;  // key of the announced errand; absent before the first
	std::string                unknown;
};

struct Rumour {
	struct Facts {
		std::string target, item;
		int64_t     num = 0;
		std::string unknown;
	};
	std::string id, kind;
	int         day = 0;  // game day
	Facts       facts;
	std::string unknown;
};

struct StealFails {
	int         day = NEVER;  // game day
	int         n = 0;
	std::string unknown;
};

struct GuildRecord {
	std::string name;  // "" without a guild
	std::string leader;
	Texts       members;
	int         level = 1;
	int64_t     exp = 0;
	std::string notice;
	Texts       gone, removed;  // who left the guild by themselves, and who was removed by the leader: kept for members who weren't there when it happened
	std::string seal;           // by which a member knows the leader (rules/social/guild.h). A secret between these two: nobody else may be told
	Texts       farewells;      // the seals of leaders who have left: they prove it to members who weren't there
	std::string unknown;
};

struct CodexRecord {
	Texts       seen, done;  // items, achievements; in the order in which it happened
	std::string unknown;
};

struct PendingGift {
	int64_t     peer = 0;
	std::string item;
	int64_t     count = 0;
	double      left = 0;  // s until the fallen adventurer is back
	std::string unknown;
};

// Marks that features set under a name: "recognized_…", "dungeon_clear_…", "tower_floor", "over_exp", …
struct Flags : OrderedMap<Json> {
	bool    is(std::string_view name) const { return has(name) && find(name)->truth(); }
	int64_t number(std::string_view name) const { return has(name) ? find(name)->whole() : 0; }
	double  real(std::string_view name) const { return has(name) ? find(name)->real() : 0; }
	void    set(std::string_view name, Json value = true) { (*this)[name] = std::move(value); }
};

struct CharacterState {
	std::string name;  // "" until the tutorial asks: a character without a name is never saved
	int         level = 1;
	int64_t     exp = 0;  // toward the next level
	std::string job = "novice";
	double      growth = 1;  // of the job: scales hit points, attack and the experience of kills
	Texts       job_history, completed_quests;
	int64_t     repeat_count = 0;  // repeatable quests handed in
	Counts      stats;             // counters by name; raise them with Player::bump
	Texts       trials;
	Flags       flags;
	Counts      mastery;      // by skill
	Counts      kill_counts;  // by monster. The count also decides what the next kill drops: never make it smaller, or the same drops come again
	Texts       unlocked_jobs;
	int         pk_strikes = 0, chat_offenses = 0, jail_count = 0;
	int64_t     save_seed = 0;  // 1..2147483647 once a character exists
	PerSlot<GearCopy>     plus_slots;  // records of worn copies; the id tells to which item a record belongs
	std::vector<GearCopy> plus_bag;    // carried copies

	Counts      skill_uses;
	std::string job_goal;
	Pets        pets;
	std::string title;
	Texts       titles_earned;
	double      clock = 0;  // game clock, seconds
	bool        first_person = false;
	std::optional<std::array<double, 4>> place;  // x, y, z and direction at the last save; none: the character starts where the village welcomes newcomers
	DailyTaskCard  tasks;
	OrderedMap<Land>     lands;       // by "cx:cz"
	OrderedMap<SeenLand> seen_lands;  // likewise
	MarketBooth    market;
	RouletteRecord daily;
	AttendanceCard attend;
	MountRecord    mount;
	std::optional<std::array<double, 2>> death_pos;  // x, z
	std::vector<BagSlot> bag_slots;
	bool           show_coord = false;
	std::optional<DungeonRun> run;  // lasts until the run ends; never saved
	OrderedMap<int> rescues;  // zone → the game day on which somebody was last helped there
	PartyApplications party_apply;
	OrderedMap<WandererRecord> wanderers;  // by land
	Texts          warps;                  // sites found, in that order
	OrderedMap<bool> land_guide;           // steps done
	std::vector<Rumour> rumors;            // oldest first
	OrderedMap<int> steal_days;            // villager → game day of the last try
	StealFails     steal_fails;

	// Copies of what services hold, taken just before each save.
	GuildRecord guild;
	CodexRecord codex;
	double      jail_left = 0;
	std::string jail_why;
	OrderedMap<PendingGift> gift_pending;

	Counts      plus;  // enhancement by item, from saves of long ago: turned into copies on loading
	std::string unknown;

	int64_t stat(std::string_view key) const { return stats.get(key, 0); }
};

void fields(Fields& f, CharacterState& state);
void fields(Fields& f, GearCopy& copy);
void fields(Fields& f, Land& land);
void fields(Fields& f, GuildRecord& guild);
void fields(Fields& f, Rumour& rumour);
