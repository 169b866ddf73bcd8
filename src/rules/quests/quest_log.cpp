#include "rules/quests/quest_log.h"
#include <algorithm>
#include "rules/content/balance.h"
#include "rules/dungeon/dungeon.h"
#include "rules/life/crafting.h"
#include "rules/life/gathering.h"
#include "rules/monsters/loot.h"
#include "rules/quests/advice.h"
#include "rules/quests/job_system.h"

namespace {

constexpr double REPEAT_KILLS = 15;  // the gold of a repeat quest is that of so many kills
constexpr const char* REPEAT_IDS[] = {"chief_daily_hunt", "chief_daily_collect"};

// Edited content may ask for 0 things. It counts as 1, so that the quest can be finished.
int64_t wanted(const ActiveQuest& quest) { return std::max<int64_t>(1, quest.count); }

// What an errand pays at a level; both are rounded before and after the quest's own factors.
Reward errand_reward(const Quest& quest, int level) {
	const int64_t exp = rounded(30 * std::pow(level, 1.8) + 50);
	const int64_t gold = rounded(Balance::expected_kill_gold(level) * REPEAT_KILLS);
	return {rounded(static_cast<double>(exp) * quest.exp_scale), rounded(static_cast<double>(gold) * quest.gold_scale), {}};
}

const Monster* pick_monster(const GameData& data, int level, int64_t n) {
	std::vector<const Monster*> ordinary, near;
	for (const Monster* monster : data.monsters.by_id()) {
		if (monster->boss || !data.zones.has(monster->zone)) continue;  // without a zone it may live nowhere
		ordinary.push_back(monster);
		if (monster->level >= level - 10 && monster->level <= level + 3) near.push_back(monster);
	}
	const auto& pool = near.empty() ? ordinary : near;
	return pool.empty() ? nullptr : pool[static_cast<size_t>(positive_mod(n, static_cast<int64_t>(pool.size())))];
}

ActiveQuest make_repeat(const CharacterState& state, const GameData& data, const std::string& giver) {
	const int64_t n = std::max<int64_t>(state.repeat_count, 0) + 1;
	const Quest* pattern = data.quests.find(REPEAT_IDS[n % 2]);
	const Monster* monster = pattern ? pick_monster(data, state.level, n) : nullptr;
	if (!monster) return {};

	ActiveQuest quest(*pattern);
	quest.id = fill("%s_%d", pattern->id, n);
	quest.giver = giver;
	quest.n = static_cast<int>(std::min<int64_t>(n, INT32_MAX));
	quest.title = replace_all(pattern->title.empty() ? "마을의 부탁 #{n}" : pattern->title, "{n}", std::to_string(n));
	quest.type = "hunt";
	quest.target = quest.target_monster = monster->id;
	if (pattern->type == "collect") {
		const auto wanted = std::find_if(monster->drops.begin(), monster->drops.end(), [&](const Drop& drop) { return data.items.has(drop.item) && !data.items[drop.item].shop; });
		if (wanted != monster->drops.end()) {
			quest.type = "collect";
			quest.target = wanted->item;
		}
	}
	quest.count = pattern->count_base + n % 5;
	quest.reward = errand_reward(*pattern, state.level);
	quest.repeatable = true;
	quest.flag.clear();
	return quest;
}

// Where a monster lives: its hunting zone, or its dungeon.
std::string home_of(const Monster& monster, const GameData& data) {
	if (const Zone* zone = data.zones.find(monster.zone)) return zone->name;
	const DungeonDef* dungeon = Dungeon::home_of(monster, data);
	return dungeon ? dungeon->name : "사냥터";
}

// What no monster drops is felled, mined or made.
std::string how_to_get(const std::string& item, const std::string& name, const GameData& data) {
	for (const Gathering::Source& source : Gathering::sources())
		for (const Gathering::Find& find : source.finds)
			if (find.item == item) return fill("%s를 들고 사냥터의 %s에서 %s 얻기", source.tool_name, source.place, name);
	for (const Recipe& recipe : data.recipes)
		if (recipe.result == item) return fill("마을 %s에서 %s 만들기", Crafting::station_name(recipe.station), name);
	return fill("%s 구하기", name);
}

std::string how_to_collect(const ActiveQuest& quest, const GameData& data) {
	const std::string item = data.items.name_of(quest.target);
	if (data.items[quest.target].type == "fish") return fill("물가에서 낚시로 %s 낚기", item);

	std::vector<std::pair<std::string, std::string>> places;  // zone, monster
	auto mildest_first = data.monsters.by_id();
	std::stable_sort(mildest_first.begin(), mildest_first.end(), [](const Monster* a, const Monster* b) { return a->level < b->level; });
	for (const Monster* monster : mildest_first) {
		if (monster->leaves(quest.target) && places.size() < 2) places.emplace_back(home_of(*monster, data), monster->name);
	}
	if (places.empty()) return how_to_get(quest.target, item, data);
	if (places.front().first == places.back().first) {
		const std::string names = places.size() == 1 ? places[0].second : places[0].second + "·" + places[1].second;
		return fill("%s에서 %s 잡기", places[0].first, names);
	}
	return fill("%s → %s의 %s, %s의 %s", item, places[0].first, places[0].second, places[1].first, places[1].second);
}

std::string how_to_advance(int tier, const GameData& data, const Character& who, PlayedBy by) {
	Texts ready;
	const Job* nearest = nullptr;
	double best = -1;
	for (const Job* job : data.jobs.by_id()) {
		if (job->tier != tier || job->base != who.state.job || !JobSystem::is_unlocked(who, *job)) continue;
		if (job->condition && job->condition->type == "no_job_until" && !JobSystem::can_advance(who.state, *job)) continue;  // "choose none" is no advice here
		if (JobSystem::can_advance(who.state, *job)) {
			ready.push_back(job->name);
			continue;
		}
		const JobSystem::Progress now = JobSystem::progress(who.state, job->condition);
		const double share = static_cast<double>(now.have) / static_cast<double>(std::max<int64_t>(1, now.need));
		if (share > best) { best = share; nearest = job; }
	}
	if (!ready.empty()) return fill("전직소에서 [%s] 고르기!", join(ready, ", "));
	if (!nearest) return "마을 북쪽 전직소에서 전직 교관에게 말 걸기";
	return fill("%s 되기 — %s", nearest->name, JobSystem::how_to(*nearest, by));
}

}  // namespace

std::string QuestLog::resolve_giver(const std::string& giver) {
	if (giver == "tanner") return "blacksmith";
	if (giver == "alchemist") return "potion_seller";
	if (giver == "job_master") return "village_chief";
	return giver;
}

ActiveQuest QuestLog::offer(const CharacterState& state, const GameData& data, const std::string& giver) {
	const std::string asked = resolve_giver(giver);
	const Quest* next = nullptr;
	for (const Quest& quest : data.quests) {
		if (quest.repeatable || state.level < quest.req_level || resolve_giver(quest.giver) != asked) continue;
		if (holds(state.completed_quests, quest.id) || !is_possible(quest, state, data)) continue;
		if (!next || quest.req_level < next->req_level) next = &quest;
	}
	return next ? ActiveQuest(*next) : make_repeat(state, data, giver);
}

bool QuestLog::is_possible(const Quest& quest, const CharacterState& state, const GameData& data) {
	if (quest.type == "hunt") return data.monsters.has(quest.target);
	if (quest.type == "collect") return data.items.has(quest.target);
	if (quest.type != "job_advance") return false;
	if (const Job* now = data.jobs.find(state.job); now && now->tier >= quest.tier) return true;
	for (const Job& job : data.jobs)
		if (job.tier == quest.tier && holds(Advice::job_line(job.id, data.jobs), state.job)) return true;
	return false;
}

std::string QuestLog::how_to(const ActiveQuest& quest, const GameData& data, const Character& who, PlayedBy by) {
	if (quest.empty()) return "";
	if (is_complete(quest)) return data.npcs.has(quest.giver) ? fill("%s에게 다시 말 걸기", data.npcs.name_of(quest.giver)) : "마을 사람에게 말 걸기";
	if (quest.type == "job_advance") return how_to_advance(quest.tier, data, who, by);
	if (quest.type == "hunt") {
		const Monster* monster = data.monsters.find(quest.target);
		return monster ? fill("%s에서 %s 잡기", home_of(*monster, data), monster->name) : "";
	}
	return quest.type == "collect" ? how_to_collect(quest, data) : "";
}

bool QuestLog::track(ActiveQuest& quest, std::string_view event, std::string_view target, int64_t amount) {
	if (quest.empty() || quest.type != event || quest.target != target) return false;
	const int64_t want = wanted(quest);
	quest.progress = std::min(want, std::clamp<int64_t>(quest.progress, 0, want) + std::min(amount, want));
	return quest.progress >= want;
}

bool QuestLog::sync_collect(ActiveQuest& quest, const Inventory& bag) {
	if (quest.type != "collect" || quest.target.empty()) return false;
	const int64_t have = std::min(wanted(quest), bag.count(quest.target));
	return std::exchange(quest.progress, have) != have;
}

bool QuestLog::is_complete(const ActiveQuest& quest) {
	if (quest.empty()) return false;
	return quest.type == "job_advance" ? quest.progress != 0 : quest.progress >= wanted(quest);
}

bool QuestLog::mark_flag(CharacterState& state, const std::string& flag) {
	if (flag.empty() || state.flags.is(flag)) return false;
	state.flags.set(flag);
	return true;
}

QuestDone QuestLog::complete(Character& who, const ActiveQuest& quest) {
	if (!is_complete(quest)) return {refuse("아직 다 못했잖나.")};
	if (quest.type == "collect" && !quest.target.empty()) {
		if (who.inventory.count(quest.target) < wanted(quest)) return {refuse("가방에 그게 %d개 있어야 주지.", wanted(quest))};
		who.take(quest.target, wanted(quest));
	}

	const Reward reward = quest.reward.empty() && quest.repeatable ? errand_reward(quest, std::max(1, who.state.level)) : quest.reward;
	Loot::grant(who, reward);
	mark_flag(who.state, quest.flag);
	if (quest.repeatable) ++who.state.repeat_count;
	else who.state.completed_quests.push_back(quest.id);
	++who.state.stats["quests_done"];
	return {ok(), reward.exp, reward.gold, reward.items};
}
