// Crops on one's own land. They grow by the real clock, even while the game is closed, with the speed of the season in
// which they were planted. Times are Unix seconds; `rate` is the speed of the present season.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Farming {

inline constexpr int STAGES = 3;
inline constexpr double SLOWEST = 0.05;  // × growth

struct Cell { int x = 0, z = 0; };  // of the plot
std::string key_of(Cell cell);      // "x,z"
Cell        cell_of_key(std::string_view key);

bool is_seed(const Item& item);
std::vector<std::string> seeds_in_bag(const Inventory& bag, const Table<Item>& items);  // by id

int64_t grow_seconds(const Item& seed, double rate = 1);
int     stage_of(const Crop& crop, const Item& seed, int64_t now, double rate = 1);  // 0..2
int64_t seconds_left(const Crop& crop, const Item& seed, int64_t now, double rate = 1);
inline bool is_ripe(const Crop& crop, const Item& seed, int64_t now, double rate = 1) { return seconds_left(crop, seed, now, rate) == 0; }

// Corrects crops whose planting time lies in the future, because the computer's clock has been set back since: they start
// to grow now, instead of years later.
void set_right(Land& land, int64_t now);

struct Work : Result {
	std::string item, name;  // the seed that was planted, or what was reaped
	int64_t     count = 0;
};
// `land` must be one of `who`'s own lands.
Work plant(Character& who, Land& land, Cell cell, const Item& seed, int64_t now, double rate = 1);
bool take_back(Character& who, Land& land, Cell cell, int64_t now);  // what was sown a moment ago: the seed is in the bag again
Work harvest(Character& who, Land& land, Cell cell, const Table<Item>& items, int64_t now, double rate = 1);

}  // namespace Farming
