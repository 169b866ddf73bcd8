#include "rules/dungeon/dungeon.h"

#include <algorithm>

#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon_dice.h"

namespace {

constexpr int    MOBS_PER_ROOM = 3;
constexpr double FROM_WALL     = 2.0;  // m that monsters keep from the room's edge

std::string kills_key(const std::string& id) { return "dungeon_kills_" + id; }
std::string clear_key(const std::string& id) { return "dungeon_clear_" + id; }
std::string inside_key(const std::string& id) { return "dungeon_inside_" + id; }
std::string loot_key(const std::string& id) { return "dungeon_loot_" + id; }

// Cuts a wall from `begin` to `end` where its doors are. Returns the pieces that are left, each as its middle and its
// length.
std::vector<Vec2> between_doors(double begin, double end, std::vector<double> doors) {
	std::sort(doors.begin(), doors.end());
	std::vector<Vec2> pieces;
	auto add = [&](double from, double to) { pieces.push_back({(from + to) / 2, to - from}); };
	for (double door : doors) {
		double gap = door - DungeonLayout::DOOR_W / 2;
		if (gap > begin) add(begin, gap);
		begin = std::max(begin, gap + DungeonLayout::DOOR_W);
	}
	if (end > begin + 0.01) add(begin, end);
	return pieces;
}

}  // namespace

Vec3 Dungeon::origin(const GameData& data, const DungeonDef& dungeon) {
	const Zone* zone = data.zones.find(dungeon.zone);
	return zone ? zone->origin : Vec3{dungeon.x, 0, dungeon.z};
}

const DungeonDef* Dungeon::home_of(const Monster& monster, const GameData& data) {
	for (const DungeonDef& dungeon : data.dungeons)
		if (dungeon.boss == monster.id || holds(dungeon.mobs, monster.id)) return &dungeon;
	return nullptr;
}

std::vector<const DungeonDef*> Dungeon::defs(const GameData& data) { return data.dungeons.by_id(); }

std::vector<Dungeon::Wall> Dungeon::wall_segments(const DungeonLayout& dungeon, int room) {
	const auto&       r = dungeon.rooms[size_t(room)];
	std::vector<Wall> walls;
	for (Side side : {Side::North, Side::East, Side::South, Side::West}) {
		bool   along_x = side == Side::North || side == Side::South;
		double middle  = along_x ? r.cx : r.cz, half = along_x ? r.hw : r.hd;
		Vec2   step    = step_of(side);

		std::vector<double> doors;
		for (auto& door : dungeon.doors)
			if (door.room == room && door.side == side) doors.push_back(along_x ? door.x : door.z);
		for (Vec2 piece : between_doors(middle - half, middle + half, doors)) {
			if (along_x) walls.push_back({piece.x, r.cz + step.y * r.hd, piece.y, DungeonLayout::WALL_T});
			else walls.push_back({r.cx + step.x * r.hw, piece.x, DungeonLayout::WALL_T, piece.y});
		}
	}
	return walls;
}

std::vector<Dungeon::Wall> Dungeon::corridor_walls(const DungeonLayout::Corridor& c) {
	constexpr double T = DungeonLayout::WALL_T;
	if (c.along_x) return {{c.x, c.z - (c.d + T) / 2, c.w, T}, {c.x, c.z + (c.d + T) / 2, c.w, T}};
	return {{c.x - (c.w + T) / 2, c.z, T, c.d}, {c.x + (c.w + T) / 2, c.z, T, c.d}};
}

std::vector<Dungeon::Spawn> Dungeon::spawn_plan(const DungeonDef& def, const DungeonLayout& dungeon) {
	std::vector<Spawn> plan;
	if (def.mobs.empty()) return plan;

	DungeonDice dice(def.id + ":mobs");
	for (int i = 0; i < dungeon.boss_room(); i++) {
		auto& room = dungeon.rooms[size_t(i)];
		for (int k = i == 0 ? 1 : 0; k < MOBS_PER_ROOM; k++) {  // the room behind the entrance has one monster fewer
			double x = room.cx + (dice.roll() - 0.5) * 2 * (room.hw - FROM_WALL);
			double z = room.cz + (dice.roll() - 0.5) * 2 * (room.hd - FROM_WALL);
			plan.push_back({i, def.mobs[plan.size() % def.mobs.size()], snap(x, 0.01), snap(z, 0.01)});
		}
	}
	auto& last = dungeon.rooms.back();
	if (!def.boss.empty()) plan.push_back({dungeon.boss_room(), def.boss, last.cx, last.cz - 3, true});
	return plan;
}

Vec2 Dungeon::chest_spot(const DungeonLayout& dungeon) {
	auto& last = dungeon.rooms.back();
	return {last.cx, last.cz + last.hd / 2};
}

bool Dungeon::is_revealed(const DungeonDef& def, const CharacterState& state, bool night) {
	if (!def.hidden) return true;
	return (def.reveal_clear.empty() || is_cleared(state, def.reveal_clear)) && (!def.reveal_night || night);
}

Result Dungeon::can_enter(const Character& who, const DungeonDef& def, const GameData& data) {
	if (who.state.level < def.level_min) return refuse("레벨 %d부터 들어갈 수 있어. 더 크고 오자!", def.level_min);
	if (!def.key_item.empty() && who.inventory.count(def.key_item) <= 0)
		return refuse("'%s'가 있어야 문이 열려.", data.items.name_of(def.key_item));
	return ok();
}

int64_t Dungeon::kills(const CharacterState& state, const std::string& id) { return state.flags.number(kills_key(id)); }

int64_t Dungeon::add_kill(CharacterState& state, const std::string& id) {
	int64_t now = kills(state, id) + 1;
	state.flags.set(kills_key(id), now);
	return now;
}

int64_t Dungeon::kills_left(const DungeonDef& def, const CharacterState& state) {
	return std::max<int64_t>(0, def.boss_kills - kills(state, def.id));
}

bool Dungeon::boss_door_open(const DungeonDef& def, const CharacterState& state) {
	return is_cleared(state, def.id) || kills_left(def, state) == 0;
}

bool Dungeon::is_cleared(const CharacterState& state, const std::string& id) { return state.flags.is(clear_key(id)); }
void Dungeon::mark_cleared(CharacterState& state, const std::string& id) { state.flags.set(clear_key(id)); }
bool Dungeon::was_inside(const CharacterState& state, const std::string& id) { return state.flags.is(inside_key(id)); }
void Dungeon::mark_inside(CharacterState& state, const std::string& id, bool inside) {
	if (inside) state.flags.set(inside_key(id));
	else state.flags.erase(inside_key(id));
}
bool Dungeon::is_looted(const CharacterState& state, const std::string& id) { return state.flags.is(loot_key(id)); }
void Dungeon::mark_looted(CharacterState& state, const std::string& id) { state.flags.set(loot_key(id)); }
void Dungeon::refill_loot(CharacterState& state, const std::string& id) { state.flags.erase(loot_key(id)); }

Reward Dungeon::reward_of(const DungeonDef& def) {
	Reward reward{.gold = std::max<int64_t>(0, def.reward_gold)};
	for (auto& row : def.reward)
		if (!row.item.empty() && row.count > 0) reward.items[row.item] += row.count;
	return reward;
}
