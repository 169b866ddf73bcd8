// The one character that is being played: all that it has, and every operation that changes it. Features don't use this
// class: they are handed only the structs that they change.
// `state`, `inventory`, `wallet` and `equipment` are the same objects as long as the program runs; loading a save assigns
// new values to them. Never keep a reference to something inside them after a call: a listener may load another save at
// any time.
#pragma once
#include "core/result.h"
#include "core/signal.h"
#include "rules/character/character.h"
#include "rules/character/learned.h"
#include "rules/character/leveling.h"
#include "rules/gear/equipment.h"
#include "rules/quests/job_system.h"
#include "rules/quests/quest_log.h"

class Buffs;
class Creative;
class GameData;
class Guild;
class Pet;
class AntiCheat;
struct CheatPunishment;

struct KillResult {
	bool    ok = false;  // false for a monster that the content lacks
	int64_t exp = 0;
	int     levels = 0;
	Reward  drop;  // without the experience
};

struct SkillUse : Result {
	double       cooldown_left = 0;  // s; set when the skill is refused because of it
	LearnedSkill skill;
	int64_t      damage = 0;
	double       cooldown = 0;
	bool         evolved = false;
	std::string  old_name;
};

struct ItemUse : Result {
	enum Kind { None, Equip, Pet, Mount, Effect, Cure, Mana, Heal } kind = None;
	std::string item, name;
	int64_t     healed = 0;
	std::string buff, buff_name;
	bool        raw_fish = false;
	std::string effect;         // what the world has to do
	std::string pet;            // name of the species
	bool        again = false;  // it was owned already
	int         level = 1;
	bool        ate = false, drank = false;  // came from eat_food or drink_potion
};

struct SkillFused : Result {
	LearnedSkill skill;
};

struct JobChange : JobAdvance {
	std::vector<LearnedSkill> new_skills;
};

class Player : public Tracked, public Character {
public:
	static constexpr double MIN_REWARD_MULT = 0.05, MAX_REWARD_MULT = 10;
	static constexpr int    MASTERY_PER_LEVEL = 10;  // uses

	ActiveQuest    active_quest;  // empty() when none
	std::vector<LearnedSkill> skills;
	int            selected_skill = 0;
	int64_t        hp = 0, hp_max = 0;  // 0: the character has fallen. Only revive() ends that, not a blessing or a new level

	Signal<>                          replaced;  // a save was loaded or a new character begun: forget everything that belonged to the one before
	Signal<int, int>                  leveled_up;  // from, to; the character is already at full hit points
	Signal<std::vector<LearnedSkill>> skills_learned;
	Signal<Counts, int64_t>           loot_dropped;  // also when a kill gave nothing
	Signal<ActiveQuest>               quest_progressed;  // the quest can be finished now
	Signal<CheatPunishment>           cheat_punished;
	Signal<const Job*>                job_unlocked;
	Signal<int64_t, int64_t>          hp_changed;  // hp, hp_max; also when neither changed
	Signal<>                          died;
	Signal<>                          equipment_changed;
	Signal<GearSlot, std::string>     gear_broke;
	Signal<std::string>               job_goal_changed;

	struct Services {
		const GameData& data;
		Creative&       creative;
		Buffs&          buffs;
		Pet&            pets;
		Guild&          guild;
		AntiCheat&      anti_cheat;
	};
	explicit Player(Services services);

	// -- basics
	int     level() const { return state.level; }
	int64_t count_of(std::string_view item) const { return inventory.count(item); }
	void    add_item(std::string_view item, int64_t count = 1);
	void    remove_item(std::string_view item, int64_t count = 1);
	void    bump(std::string_view counter, int64_t amount = 1);
	int     level_cap() const;
	bool    max_level_reached() const { return state.level >= level_cap(); }
	void    refresh_hp(bool heal_full = false);
	int64_t take_damage(int64_t damage);  // hit points lost
	int64_t heal(int64_t amount);         // hit points gained
	LevelGain gain_exp(int64_t amount);
	int64_t revive();                     // experience lost
	int64_t attack_power() const;
	int64_t defense_power() const;
	bool    is_owner() const;

	// -- gear
	int     gear_plus() const;  // every worn item counts as enhanced at least this far
	int     plus_of(const std::string& item) const;
	int     plus_in_slot(GearSlot slot) const;
	int64_t gear_atk() const { return gear_total(&Item::atk); }
	int64_t gear_def() const { return gear_total(&Item::def); }
	struct Condition { int left = 0, max = 0; };
	std::optional<Condition> dur_in_slot(GearSlot slot) const;  // nothing for gear that never wears out
	std::vector<GearSlot> broken_slots() const;
	bool    is_broken(GearSlot slot) const;
	void    wear_weapon();  // once for each monster struck
	bool    has_shield() const;
	int     shield_def() const;
	double  block_ratio() const;
	double  attack_interval() const;  // s
	std::string weapon_shape() const;
	std::string attack_speed_label() const;
	EquipResult equip_item(const std::string& asked);
	EquipResult unequip_slot(GearSlot slot);

	// -- skills
	std::vector<std::string>  learnable_jobs() const;
	std::vector<LearnedSkill> learn_default_skills();
	void    sync_skill_count();
	bool    has_skill(std::string_view id) const;
	const LearnedSkill* current_skill() const;  // null when the character has no skill; don't keep the pointer
	const LearnedSkill* cycle_skill();
	SkillFused fuse_skills(const std::vector<int>& indices);
	double  skill_cd_left(std::string_view id) const;
	double  current_skill_cd() const;
	double  current_skill_ready() const;  // 0..1
	void    clear_skill_cooldowns();
	SkillUse use_skill();
	void    tick(double seconds);  // cooldowns, buffs, how much of what a quest wants is in the bag

	// -- things to use up
	ItemUse use_item(const std::string& asked);
	ItemUse use_potion();  // drinks the best potion at once
	ItemUse eat_food(std::string_view want = "", PlayedBy by = PlayedBy::Keys);
	ItemUse drink_potion(std::string_view want = "", PlayedBy by = PlayedBy::Keys);
	std::string best_potion_id() const;
	std::string best_food(int64_t missing) const;
	void    consume_item(std::string_view item);

	// -- progress
	KillResult kill_monster(const std::string& monster, double bonus = 1, bool rare = false);
	const ActiveQuest& take_quest(const std::string& giver = "village_chief");
	QuestDone turn_in_quest();
	void    renew_quest();  // when the content has changed since it was taken
	std::vector<JobOption> job_options(bool reveal_locked = false);
	std::vector<const Job*> check_job_unlocks();
	JobChange advance_job(const std::string& job);
	void    give_up_job();  // back to novice
	int     job_tier() const;
	bool    sync_job_quest();
	bool    enforce_anticheat(int64_t incident);  // takes half of everything that the character has. Nothing in the game calls it yet
	void    set_job_goal(const std::string& job);
	void    clear_job_goal() { set_job_goal(""); }
	std::string job_goal_line(PlayedBy by) const;
	static std::string skill_kind(const std::vector<std::string>& tags);  // "buff", "debuff" or ""
	static int64_t mastery_level(int64_t uses) { return uses / MASTERY_PER_LEVEL; }

	// -- saves
	Json to_save();
	bool from_save(const Json& record, Fields::Damage* damage = nullptr);  // false when `record` is no save; then nothing has changed
	void reset_all();  // a fresh character with a seed of its own

private:
	struct Cooldown { double left = 0, full = 0; };

	Services _services;
	bool _down = false;
	OrderedMap<Cooldown> _cooldowns;
	std::string _unknown;  // what the save file holds beside the character

	size_t selected() const;  // place of the current skill; there must be one
	int64_t gear_total(int Item::*value) const;
	bool at_hand(std::string_view item) const;  // carried; in creative mode everything is
	void wear_armour();
	void register_skill_use(const LearnedSkill& skill);
};
