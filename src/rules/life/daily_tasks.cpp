#include "rules/life/daily_tasks.h"
#include <algorithm>
#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/content/balance.h"

namespace {

struct Pattern {
	std::string_view kind;
	const char* id;
	const char* stat;
	int         goal;
	const char* text;
};
constexpr Pattern POOL[] = {
	{"hunt", "hunt_any",    "kills",        15, "몬스터 %d마리 잡기"},
	{"hunt", "hunt_more",   "kills",        25, "몬스터 %d마리 잡기"},
	{"hunt", "hunt_rare",   "rare_kills",   1,  "반짝 몬스터 %d마리 잡기"},
	{"life", "life_fish",   "fish_caught",  3,  "물고기 %d마리 낚기"},
	{"life", "life_gather", "gathered",     5,  "나무·돌 %d번 캐기"},
	{"life", "life_farm",   "harvested",    2,  "밭에서 %d번 거두기"},
	{"try",  "try_tower",   "tower_floors", 3,  "타워 %d층 오르기"},
	{"try",  "try_rush",    "rush10",       1,  "10연속 처치 %d번 하기"},
	{"try",  "try_quest",   "quests_done",  2,  "퀘스트 %d개 끝내기"},
};

constexpr double TASK_KILLS = 10, BOX_KILLS = 60;  // gold, in ordinary kills of the level

// Chooses a number from 0 to count - 1 by a text, the same on every machine.
int64_t one_of(int64_t count, const std::string& text) {
	const double share = static_cast<double>(StableHash::fnv(text)) / 4294967295.0;
	return std::clamp<int64_t>(static_cast<int64_t>(share * static_cast<double>(count)), 0, count - 1);
}

DailyTasks::Task task_of(std::string_view kind, int64_t day, const CharacterState& state) {
	std::vector<const Pattern*> pool;
	for (const Pattern& row : POOL)
		if (row.kind == kind) pool.push_back(&row);
	const std::string who = state.name.empty() ? "나" : state.name;
	const Pattern& row = *pool[static_cast<size_t>(one_of(static_cast<int64_t>(pool.size()), fill("task|%s|%d|%s", kind, day, who)))];

	const int level = std::max(state.level, 1);
	const double more = kind == "try" ? 1.5 : 1;
	const int goal = row.goal + (kind == "hunt" ? std::min(level, 100) / 20 * 5 : 0);
	return {row.id, fill(row.text, goal), row.stat, goal, rounded(Balance::expected_kill_gold(level) * TASK_KILLS * more),
	        rounded((30 * std::pow(level, 1.55) + 40) * more)};
}

}  // namespace

std::vector<DailyTasks::Task> DailyTasks::today_tasks(int64_t day, const CharacterState& state) {
	return {task_of("hunt", day, state), task_of("life", day, state), task_of("try", day, state)};
}

int64_t DailyTasks::progress_of(const Task& task, const CharacterState& state) {
	const double since = static_cast<double>(state.stat(task.stat)) - static_cast<double>(state.tasks.base.get(task.stat, 0));
	return std::clamp<int64_t>(saturated(since), 0, task.goal);
}

std::string DailyTasks::line_of(const Task& task, const CharacterState& state) {
	return is_done(task, state) ? "● " + task.text : fill("%s  (%d/%d)", task.text, progress_of(task, state), task.goal);
}

std::vector<DailyTasks::Task> DailyTasks::settle(Character& who, int64_t day) {
	DailyTaskCard& card = who.state.tasks;
	if (card.week != week_of(day)) {
		card.week = static_cast<int>(week_of(day));
		card.stamps = 0;
		card.box = false;
	}
	if (card.day != day) {
		card.day = static_cast<int>(day);
		card.base = who.state.stats;
		card.taken.clear();
	}
	std::vector<Task> paid;
	for (const Task& task : today_tasks(day, who.state)) {
		if (!is_done(task, who.state) || !add_once(card.taken, task.id)) continue;
		card.stamps = std::clamp(card.stamps, 0, 1000) + 1;
		who.wallet.add(task.reward_gold);
		paid.push_back(task);
	}
	return paid;
}

DailyTasks::Box DailyTasks::open_box(Character& who) {
	DailyTaskCard& card = who.state.tasks;
	if (card.box || card.stamps < WEEK_GOAL) return {};
	card.box = true;
	const Box box{rounded(Balance::expected_kill_gold(who.state.level) * BOX_KILLS), 3};
	who.wallet.add(box.gold);
	who.inventory.add("upgrade_stone", box.stones);
	return box;
}

// Each zone once before any comes again.
std::string DailyTasks::hot_zone(int64_t day, const Table<Zone>& zones) {
	Texts ids;
	for (const Zone& zone : zones)
		if (zone.dungeon.empty()) ids.push_back(zone.id);
	if (ids.empty()) return "";
	std::sort(ids.begin(), ids.end());
	const int64_t count = static_cast<int64_t>(ids.size());
	const int64_t shift = one_of(count, fill("hotzone|%d", floor_div(day, count)));
	return ids[static_cast<size_t>((positive_mod(day, count) + shift) % count)];
}

DailyTasks::Band DailyTasks::tower_band(int64_t day, int top_floor) {
	const int band = static_cast<int>(one_of(std::max(top_floor / 10, 1), fill("towerband|%d", day)));
	return {band * 10 + 1, band * 10 + 10};
}

int64_t DailyTasks::week_of(int64_t day) { return floor_div(day + 3, 7); }
