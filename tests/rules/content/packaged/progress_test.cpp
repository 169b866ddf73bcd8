#include <gtest/gtest.h>
#include <climits>
#include "packaged.h"
#include "core/text.h"
#include "rules/character/vitals.h"
#include "rules/combat/combat.h"
#include "rules/player/tutorial.h"
#include "rules/quests/advice.h"

namespace {

// The lowest level at which a player can get an item by himself.
class Reach {
public:
	Reach() {
		const GameData& data = packaged();
		for (const Item& item : data.items)
			if (item.shop && !item.paid) take(item.id, 1);
		for (const Item& seed : data.items)
			if (seed.type == "seed") take(seed.crop, 1);
		for (const std::string& id : caught()) take(id, 1);
		for (const Gathered& found : gathered()) take(found.item, lowest(found.zone));
		for (const Monster& monster : data.monsters)
			for (const Drop& drop : monster.drops) take(drop.item, met_at(monster));
		for (int depth = 0; depth < 8; depth++)
			for (const Recipe& recipe : data.recipes) {
				int level = recipe.req_level;
				for (const auto& [id, count] : recipe.materials) level = std::max(level, of(id));
				take(recipe.result, level);
			}
	}
	int of(const std::string& item) const {
		auto at = _level.find(item);
		return at == _level.end() ? 999 : at->second;
	}

private:
	static int lowest(const std::string& zone) {
		int level = 999;
		for (const Monster& monster : packaged().monsters)
			if (monster.zone == zone) level = std::min(level, monster.level);
		return level;
	}
	void take(const std::string& item, int level) {
		auto [at, fresh] = _level.insert({item, level});
		at->second = std::min(at->second, level);
	}
	std::map<std::string, int> _level;
};

// Collects the flags that the game can set.
Names flags() {
	Names all;
	for (const Quest& quest : packaged().quests) all.insert(quest.flag);
	for (const Wanderer& wanderer : packaged().wanderers)
		if (wanderer.hidden) all.insert(wanderer.hidden->flag);
	return all;
}

const Names COUNTERS = {"kills", "boss_kills", "low_hp_kills", "buffs_cast", "debuffs_cast", "damage_taken", "heal_done", "skills_owned", "fusions",
	"pets_hatched", "backstab_kills", "crit_hits", "crit_rolls", "weakpoint_hits", "plunge_hits", "dodges", "rare_kills", "rush10", "harvested", "fish_caught",
	"gathered", "gathered_ore", "gathered_wood", "roulette_spins", "upgrades", "upgrade_breaks", "crafts", "quiz_correct", "quiz_correct_d1", "quiz_correct_d2",
	"quiz_correct_d3", "quiz_correct_d4", "quiz_correct_d5", "quiz_tries", "steal_success", "romance_picks", "party_rejections", "party_saves", "tower_floors",
	"duel_wins", "quests_done"};
const Names COUNTED = {"kills", "damage_taken", "heals", "steals", "quiz", "headshots", "low_hp_kills", "boss_kills", "backstab_kills", "duel_wins",
	"buffs_cast", "debuffs_cast", "party_saves", "party_rejections", "skills_owned", "fusions_done"};
const Names TRIALS = {"apple_shot", "romance_over_efficiency", "eclipse_night", "final_stage", "no_miss_run", "unseen_dungeon"};

// "" when a player can fulfil the job's condition; otherwise why not.
std::string blocked(const Job& job) {
	if (!job.condition) return "";
	const JobCondition& asked = *job.condition;
	if (COUNTED.count(asked.type)) return asked.count > 0 ? "" : "its count is 0";
	if (asked.type == "no_job_until") return job.tier == 1 ? "" : "only a first job can ask for no job";
	if (asked.type == "trial") return TRIALS.count(asked.id) ? "" : "there is no trial " + asked.id;
	if (asked.type == "guild_master") {  // the recommendation must come from a traveller, because no other villager gives a quest while the chief's own for the new job is open
		for (const Wanderer& wanderer : packaged().wanderers)
			if (wanderer.hidden && wanderer.hidden->flag == "recognized_" + asked.id) return "";
		return "no wanderer sets recognized_" + asked.id;
	}
	if (asked.type != "skill_mastery") return "\"" + asked.type + "\" is no condition";
	for (const Job* at = packaged().jobs.find(job.base); at; at = packaged().jobs.find(at->base))
		if (packaged().skills[asked.skill].job == at->id) return "";
	return "who comes from " + job.base + " never learns " + asked.skill;
}

std::string unmet(const UnlockRule& rule) {
	if (rule.type == "flag" && !flags().count(rule.flag)) return "nothing sets the flag " + rule.flag;
	if (rule.type == "stat" && !COUNTERS.count(rule.key)) return "nothing counts " + rule.key;
	if (rule.type == "item" && !packaged().items.has(rule.item)) return "there is no item " + rule.item;
	if (rule.type == "quest" && !packaged().quests.has(rule.id)) return "there is no quest " + rule.id;
	if (!Names{"always", "all", "any", "flag", "stat", "item", "quest", "level", "trial"}.count(rule.type)) return "\"" + rule.type + "\" is no rule";
	for (const auto* list : {&rule.all, &rule.any})
		for (const UnlockRule& part : *list)
			if (std::string why = unmet(part); !why.empty()) return why;
	return "";
}

}  // namespace

// A quest that was taken can't be given back: one that can't be done blocks the log for good.
TEST(Packaged, every_quest_can_be_done_when_it_is_offered) {
	const GameData& data = packaged();
	const Reach reach;
	for (const Quest& quest : data.quests) {
		if (quest.repeatable || quest.type == "job_advance") continue;
		int from = quest.type == "hunt" ? met_at(data.monsters[quest.target]) : reach.of(quest.target);
		EXPECT_LE(from, quest.req_level + 5) << quest.id << " is offered at level " << quest.req_level << ", but " << quest.target << " is first within reach at "
			<< from << " (999: never). Offer it later or ask for something else.";
		for (const auto& [id, count] : quest.reward.items) EXPECT_TRUE(data.items.has(id)) << quest.id << " pays with " << id << ", which is no item";
	}
	int last = 1;
	std::vector<int> levels;
	for (const Quest& quest : data.quests) levels.push_back(quest.req_level);
	std::sort(levels.begin(), levels.end());
	for (int level : levels) {
		EXPECT_LE(level, last + 2) << "no new quest between level " << last << " and " << level;
		last = level;
	}
}

// A recipe is shown from its level on, so its materials must not come from monsters of much higher levels.
TEST(Packaged, recipes_ask_for_what_is_near) {
	const Reach reach;
	for (const Recipe& recipe : packaged().recipes)
		for (const auto& [id, count] : recipe.materials)
			EXPECT_LE(reach.of(id), recipe.req_level + 5) << recipe.id << " can be made from level " << recipe.req_level << ", but " << id << " is first within reach at "
				<< reach.of(id) << ". Raise the recipe's level or take another material.";
}

TEST(Packaged, everything_can_be_had_somewhere) {
	const GameData& data = packaged();
	const Names laid_aside = {"hoe", "watering_can", "cooking_pot"};  // these are no longer sold, and only old characters have them
	for (const Item& item : data.items)
		EXPECT_TRUE(laid_aside.count(item.id) || !Advice::item_sources(item.id, data, {{}, Tutorial::REWARD_ITEM}).empty())
			<< "nobody can get " << item.id << ". Let the shop, a recipe, a monster, a quest or a chest give it.";
	Names grown;
	for (const Gathered& found : gathered()) grown.insert(found.item);
	for (const Gathering::Source& source : Gathering::sources())
		for (const Gathering::Find& find : source.finds) EXPECT_TRUE(grown.count(find.item)) << "no zone has veins or trees that give " << find.item;

	Names used;
	for (const Recipe& recipe : data.recipes)
		for (const auto& [id, count] : recipe.materials) used.insert(id);
	for (const Monster& monster : data.monsters)
		if (!monster.boss) {
			EXPECT_TRUE(used.count(monster.drops[0].item)) << monster.drops[0].item << " from " << monster.id << " is good for nothing. Use it in a recipe.";
		}
}

TEST(Packaged, every_job_leads_on) {
	const GameData& data = packaged();
	for (const Job& job : data.jobs) {
		EXPECT_LE(job.id.size(), job.id == "super_super_novice" ? 18u : 12u) << job.id << " is cut on its way to other players";
		std::string why = job.unlock_by ? unmet(*job.unlock_by) : "";
		if (why.empty()) why = blocked(job);
		EXPECT_EQ(why, "") << "nobody can ever become " << job.id;
		bool leads_on = job.tier == 3 || job.hidden;  // a hidden job needn't lead on to another one
		for (const Job& next : data.jobs) leads_on = leads_on || (next.base == job.id && !next.hidden && next.tier == job.tier + 1);
		EXPECT_TRUE(leads_on) << "after " << job.id << " comes no open job, and the village chief's quest asks for one";
	}
}

// Travellers at lakes open four of the first jobs. Only novices can take those, so the errands must be easy enough for
// novices.
TEST(Packaged, wanderers_ask_for_what_their_guests_can_get) {
	const GameData& data = packaged();
	const Reach reach;
	const auto opens = [](const Job& job, const Wanderer& wanderer) {
		if (job.condition && job.condition->id == "romance_over_efficiency") return wanderer.id == "runaway_knight";
		if (!job.unlock_by) return false;
		const auto& any = job.unlock_by->any;
		return job.unlock_by->flag == wanderer.hidden->flag || std::any_of(any.begin(), any.end(), [&](const UnlockRule& rule) { return rule.flag == wanderer.hidden->flag; });
	};
	int first_jobs = 0;
	for (const Wanderer& wanderer : data.wanderers) {
		EXPECT_LE(reach.of(wanderer.quests[0].item), 10) << wanderer.id << " begins with " << wanderer.quests[0].item << ": too much for who has just found the first lake";
		for (const Job& job : data.jobs) {
			if (job.tier != 1 || !opens(job, wanderer)) continue;
			first_jobs++;
			std::vector<std::string> asked = {wanderer.hidden->item};
			for (const auto& errand : wanderer.quests) asked.push_back(errand.item);
			for (const std::string& item : asked)
				EXPECT_LE(reach.of(item), std::max(6, job.req_level)) << wanderer.id << " opens " << job.id << " at level " << job.req_level << ", but wants " << item;
		}
	}
	EXPECT_EQ(first_jobs, 4);
}

TEST(Packaged, achievements_count_what_is_counted) {
	for (const Achievement& done : packaged().achievements) {
		if (done.kind == "stat") {
			EXPECT_TRUE(COUNTERS.count(done.target)) << done.id << ": nothing counts " << done.target;
		}
		if (done.kind == "kill") {
			EXPECT_TRUE(packaged().monsters.has(done.target)) << done.id << ": there is no monster " << done.target;
		}
		EXPECT_LE(characters(done.title).size(), 14u) << done.id << ": the title is too long to stand before a name";
		for (const auto& [id, count] : done.reward.items) EXPECT_TRUE(packaged().items.has(id)) << done.id << " pays with " << id << ", which is no item";
	}
	for (const Wanderer& wanderer : packaged().wanderers) {
		EXPECT_EQ(wanderer.quests.size(), 3u) << wanderer.id << " needs three errands";
		EXPECT_TRUE(wanderer.hidden && packaged().items.has(wanderer.hidden->item)) << wanderer.id << ": the hidden quest asks for nothing that exists";
	}
	EXPECT_EQ(packaged().wanderers.size(), 10u) << "who lives where follows from their number: another count moves everybody";
}

TEST(Packaged, no_level_is_without_monsters) {
	const GameData& data = packaged();
	for (int level = 1; level <= 100; level++) {
		bool near = false, boss = level % 10 != 0, open = false;
		for (const Monster& monster : data.monsters) {
			if (std::abs(monster.level - level) <= 3) (monster.boss ? boss : near) = true;
			bool outside = !monster.zone.empty() && data.zones[monster.zone].dungeon.empty();
			open = open || (outside && monster.level >= level - 3 && monster.level <= level + 2);
		}
		EXPECT_TRUE(near) << "the tower and the high fields want an ordinary monster within 3 levels of " << level;
		EXPECT_TRUE(boss) << "the tower's floor " << level << " wants a boss within 3 levels";
		EXPECT_TRUE(open) << "at level " << level << " no open zone has a monster of a fitting level";
	}
}

// The defence of a player who wears the best gear for their level in every slot.
int64_t armour_at(int level) {
	std::map<std::string, int64_t> best;
	for (const Item& item : packaged().items)
		if (item.req_level <= level) best[item.type + item.slot] = std::max<int64_t>(best[item.type + item.slot], item.def);
	int64_t sum = 0;
	for (const auto& [slot, def] : best) sum += def;
	return sum;
}

// A character with the gear of its level needs 3 to 8 strokes for a monster of that level, later up to 14. With fewer,
// the ultimate, which counts as eight, would end every fight by itself. A monster's blow hurts, but never kills at once.
TEST(Packaged, fights_are_neither_a_breeze_nor_a_chore) {
	std::map<int, int> best;  // weapons by level
	for (const Item& item : packaged().items)
		if (item.type == "weapon" && item.shape == "sword") best[item.req_level] = item.atk;
	best[1] = 3;
	for (const Monster& monster : packaged().monsters) {
		auto   weapon = std::prev(best.upper_bound(monster.level));
		double growth = monster.level < 5 ? 1 : monster.level < 40 ? 1.1 : monster.level < 80 ? 1.2 : 1.3;
		double stroke = (5 + 3 * monster.level + weapon->second) * growth, strokes = Balance::mob_hp(monster) / stroke;
		double blow = double(Combat::monster_damage(monster, monster.level, armour_at(monster.level))) / double(Vitals::max_hp(monster.level, growth)) * 100;
		EXPECT_TRUE(blow >= (monster.boss ? 9 : 2.5) && blow <= (monster.boss ? 16 : 7.5)) << monster.id << " takes " << blow
			<< " % of an equal's hit points at a blow; 3 to 7 is right, for a boss 10 to 15. Change its atk.";
		if (monster.boss) {
			EXPECT_GE(strokes, 40) << monster.id << " falls after " << strokes << " strokes: too soft for a boss";
			EXPECT_TRUE(monster.poise >= 12 && monster.poise <= 25) << monster.id << ": a boss's poise should be 12 to 25";
		} else {
			const double least = monster.level < 45 ? 2.5 : 9, most = 9 + std::clamp(monster.level - 20, 0, 25) / 5.0;
			EXPECT_TRUE(strokes >= least && strokes <= most) << monster.id << " falls after " << strokes << " strokes; " << least << " to " << most << " feel right";
			EXPECT_TRUE(monster.poise >= 2 && monster.poise <= 4) << monster.id << ": poise should be 2 to 4";
		}
	}
}
