// What happens in a dungeon: where its walls and doors are, who stands where, who may enter, how far a character has come,
// and what is in the chest. Progress is kept in the character's flags.
#pragma once
#include <string>
#include <vector>

#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/records.h"
#include "rules/dungeon/dungeon_layout.h"

class GameData;

namespace Dungeon {

std::vector<const DungeonDef*> defs(const GameData& data);  // by id
const DungeonDef* home_of(const Monster& monster, const GameData& data);  // the dungeon in which this monster waits, or null
Vec3 origin(const GameData& data, const DungeonDef& dungeon);  // in the middle of its hunting zone; a dungeon without one has a place of its own

struct Wall {
	double x, z, w, d;  // centre and full size
};
std::vector<Wall> wall_segments(const DungeonLayout& dungeon, int room);
std::vector<Wall> corridor_walls(const DungeonLayout::Corridor& corridor);

struct Spawn {
	int         room;
	std::string monster;
	double      x, z;
	bool        boss = false;
};
std::vector<Spawn> spawn_plan(const DungeonDef& def, const DungeonLayout& dungeon);
Vec2               chest_spot(const DungeonLayout& dungeon);  // x and z

bool   is_revealed(const DungeonDef& def, const CharacterState& state, bool night);
Result can_enter(const Character& who, const DungeonDef& def, const GameData& data);

int64_t kills(const CharacterState& state, const std::string& id);
int64_t add_kill(CharacterState& state, const std::string& id);  // adds a kill, and returns how many there are now
int64_t kills_left(const DungeonDef& def, const CharacterState& state);
bool    boss_door_open(const DungeonDef& def, const CharacterState& state);
bool    is_cleared(const CharacterState& state, const std::string& id);
void    mark_cleared(CharacterState& state, const std::string& id);
bool    was_inside(const CharacterState& state, const std::string& id);  // was the character inside this dungeon when it was saved?
void    mark_inside(CharacterState& state, const std::string& id, bool inside);
bool    is_looted(const CharacterState& state, const std::string& id);
void    mark_looted(CharacterState& state, const std::string& id);
void    refill_loot(CharacterState& state, const std::string& id);  // after every fall of the boss

Reward reward_of(const DungeonDef& def);

}  // namespace Dungeon
