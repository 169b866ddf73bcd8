// The tower of 100 floors: which monsters stand on each floor, what clearing it pays, and how far the player's climb has
// come. A floor has the same monsters on every device. The climb is kept in the character's flags, so it survives loading.
#pragma once
#include "core/geometry.h"
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Tower {

inline constexpr int    MAX_FLOOR = 100, BOSS_EVERY = 10;  // a number outside of 1..100 counts as the nearest floor
inline constexpr double ARENA_HALF = 18, WALL_H = 6;       // m
inline constexpr double LEASH_RADIUS = 24;                 // m from the middle of a floor that its monsters may walk: they reach every corner
inline constexpr double SPAWN_RING = 11;                   // m
inline constexpr double WARP_SEC = 5;                      // s between a cleared floor and the next
inline constexpr const char* TICKET = "tower_ticket";      // taken by the caller on entry

bool is_boss_floor(int floor);
int  level_of(int floor);   // the approximate level of its monsters
int  mob_count(int floor);  // a boss included
std::vector<std::string> mobs_for(int floor, const Table<Monster>& monsters);  // a boss comes first
std::vector<Vec2>        spawn_spots(int floor, int count);  // x and z from the middle of the floor, one for each monster

Reward      reward_of(int floor, int bonus = 1);  // `bonus` × gold and experience, never the items
std::string reward_text(const Reward& reward, const Table<Item>& items);

struct Visitor { bool jailed = false, dead = false, online = false; };
Result can_enter(const Character& who, Visitor now);

int  active_floor(const CharacterState& state);  // 0 outside
void set_floor(CharacterState& state, int floor);
int  best(const CharacterState& state);          // highest floor ever cleared
bool note_best(CharacterState& state, int floor);  // true for a new record
void set_return(CharacterState& state, const Vec3& at);  // where to stand again afterwards
Vec3 return_point(const CharacterState& state, const Vec3& otherwise);
void clear_run(CharacterState& state);

}  // namespace Tower
