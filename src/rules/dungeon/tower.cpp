#include "rules/dungeon/tower.h"
#include <algorithm>
#include "rules/dungeon/dungeon_dice.h"

namespace {

constexpr const char *FLOOR = "tower_floor", *BEST = "tower_best", *RETURN[] = {"tower_ret_x", "tower_ret_y", "tower_ret_z"};

constexpr struct { int floor; const char* item; int count; } MILESTONES[] = {
	{10, "potion_large", 2},  {20, "upgrade_stone", 2}, {30, "elemental_core", 1},       {40, "mythril_ingot", 1}, {50, "phoenix_feather", 1},
	{60, "adamant_ingot", 1}, {70, "void_shard", 1},    {80, "ancient_dragon_scale", 1}, {90, "star_fragment", 1}, {100, "mythic_ore", 1}};

int clamped(int floor) { return std::clamp(floor, 1, Tower::MAX_FLOOR); }

const std::string& one_of(const std::vector<std::string>& list, DungeonDice& dice) {
	return list[static_cast<size_t>(dice.roll() * static_cast<double>(list.size()))];
}

// The monsters whose level is nearest to the given one. The range of levels widens until there is at least one.
std::vector<std::string> pool(const Table<Monster>& monsters, int level, bool boss) {
	std::vector<const Monster*> all;
	for (const Monster* monster : monsters.by_id())
		if (monster->boss == boss) all.push_back(monster);

	const auto gap = [&](const Monster* monster) { return std::abs(int64_t{monster->level} - level); };
	for (const int window : {3, 5, 8, 12, 20}) {
		std::vector<std::string> near;
		for (const Monster* monster : all)
			if (gap(monster) <= window) near.push_back(monster->id);
		if (!near.empty()) return near;
	}
	const auto nearest = std::min_element(all.begin(), all.end(), [&](const Monster* a, const Monster* b) { return gap(a) < gap(b); });
	if (nearest == all.end()) return {};
	return {(*nearest)->id};
}

}  // namespace

bool Tower::is_boss_floor(int floor) { return clamped(floor) % BOSS_EVERY == 0; }
int  Tower::level_of(int floor) { return clamped(floor); }
int  Tower::mob_count(int floor) { return std::min(10, 3 + clamped(floor) / 10); }

std::vector<std::string> Tower::mobs_for(int floor, const Table<Monster>& monsters) {
	DungeonDice dice(fill("tower:mobs:%d", clamped(floor)));
	std::vector<std::string> mobs;
	if (is_boss_floor(floor))
		if (const std::vector<std::string> bosses = pool(monsters, level_of(floor), true); !bosses.empty()) mobs.push_back(one_of(bosses, dice));
	const std::vector<std::string> others = pool(monsters, level_of(floor), false);
	while (!others.empty() && mobs.size() < static_cast<size_t>(mob_count(floor))) mobs.push_back(one_of(others, dice));
	return mobs;
}

std::vector<Vec2> Tower::spawn_spots(int floor, int count) {
	DungeonDice dice(fill("tower:spots:%d", clamped(floor)));
	std::vector<Vec2> spots;
	for (int i = 0; i < count; ++i) {
		const double wobble = (dice.roll() - 0.5) * 0.7;
		const double angle = TAU * i / count + wobble;
		const double radius = SPAWN_RING * (0.7 + dice.roll() * 0.3);
		spots.push_back({std::sin(angle) * radius, -std::cos(angle) * radius});
	}
	return spots;
}

Reward Tower::reward_of(int floor, int bonus) {
	floor = clamped(floor);
	Reward reward;
	reward.gold = 40 * floor * (is_boss_floor(floor) ? 3 : 1) * std::max(bonus, 1);
	reward.exp = 12 * floor * std::max(bonus, 1);
	for (const auto& row : MILESTONES)
		if (row.floor == floor) reward.items[row.item] = row.count;
	return reward;
}

std::string Tower::reward_text(const Reward& reward, const Table<Item>& items) {
	std::vector<std::string> parts = {fill("+%d골드", reward.gold), fill("+%d EXP", reward.exp)};
	for (const auto& [id, count] : reward.items) parts.push_back(fill("%s x%d", items.name_of(id), count));
	return join(parts, " / ");
}

Result Tower::can_enter(const Character& who, Visitor now) {
	if (now.jailed) return refuse("감옥에서는 타워에 못 간다. 먼저 풀려나야 해.");
	if (now.dead) return refuse("쓰러져 있어! 먼저 일어나자.");
	if (now.online) return refuse("타워는 혼자서만 도전할 수 있어. 친구랑 같이 하기를 끄고 와!");
	if (active_floor(who.state) > 0) return refuse("이미 타워 안에 있어!");
	if (who.inventory.count(TICKET) < 1) return refuse("타워 입장권이 있어야 해! 마을 상인 아저씨가 팔아.");
	return ok();
}

int Tower::active_floor(const CharacterState& state) { return static_cast<int>(std::clamp<int64_t>(state.flags.number(FLOOR), 0, MAX_FLOOR)); }

void Tower::set_floor(CharacterState& state, int floor) {
	if (floor > 0) state.flags.set(FLOOR, clamped(floor));
	else state.flags.erase(FLOOR);
}

int Tower::best(const CharacterState& state) { return static_cast<int>(std::clamp<int64_t>(state.flags.number(BEST), 0, MAX_FLOOR)); }

bool Tower::note_best(CharacterState& state, int floor) {
	if (clamped(floor) <= best(state)) return false;
	state.flags.set(BEST, clamped(floor));
	return true;
}

void Tower::set_return(CharacterState& state, const Vec3& at) {
	for (int axis = 0; axis < 3; ++axis) state.flags.set(RETURN[axis], snap(at[axis], 0.01));
}

Vec3 Tower::return_point(const CharacterState& state, const Vec3& otherwise) {
	constexpr double FARTHEST = 1e6;  // m: places farther away than this come from a damaged save
	Vec3 at = otherwise;
	if (state.flags.has(RETURN[0]))
		for (int axis = 0; axis < 3; ++axis)
			if (state.flags.has(RETURN[axis])) at[axis] = state.flags.real(RETURN[axis]);
	return glm::length(at) < FARTHEST ? at : otherwise;
}

void Tower::clear_run(CharacterState& state) {
	state.flags.erase(FLOOR);
	for (const char* key : RETURN) state.flags.erase(key);
}
