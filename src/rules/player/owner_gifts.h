// What the owner of this installation gets: gold, the top level, and any item at a full stack.
#pragma once
#include "rules/character/character.h"
#include "rules/content/game_data.h"

class Creative;

namespace OwnerGifts {

inline constexpr int64_t STACK = 99;
inline constexpr int64_t GOLD = 1'000'000'000, GOLD_MAX = 9'000'000'000'000;  // a purse with less than GOLD or more than GOLD_MAX is set to GOLD
inline constexpr int     LEVEL = 100;

struct Tab { std::string_view key, label; };
inline constexpr Tab TABS[] = {{"weapon", "무기"}, {"armor", "갑옷"}, {"shield", "방패"}, {"accessory", "장신구"},
                               {"potion", "물약"}, {"food", "음식"},  {"material", "재료"}, {"all", "전부"}};

std::vector<const Item*> catalog(const Table<Item>& items, std::string_view tab = "weapon", std::string_view search = "");  // the simplest first
bool give(Character& who, const Creative& creative, std::string_view item);  // only in creative mode; more than a stack stays
int  give_all(Character& who, const Table<Item>& items);                     // how many kinds were raised

// For the owner on an own device. True when anything changed.
bool grant_gold(Character& who, const Creative& creative);
bool grant_kit(Character& who, const Creative& creative, const Table<Item>& items);

}  // namespace OwnerGifts
