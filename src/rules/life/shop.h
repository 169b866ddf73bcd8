// The village shop: what it sells, and what it pays for things that the player sells.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Shop {

inline constexpr int SELL_PERCENT = 40;  // of the price

struct Deal : Result {
	int64_t gold = 0;              // paid or received
	std::vector<GearCopy> copies;  // the records of enhancement and wear of the sold copies: buying them back restores these
};

// One sale. The player can undo the last ones for the same gold, and gets the things back as they were.
struct Sale {
	std::string item;
	int64_t     count = 0, gold = 0;
	std::vector<GearCopy> copies;
};

std::vector<const Item*> stock(const Table<Item>& items);  // cheapest first
int64_t sell_price(const Item& item);                      // for one piece, at least 1
Deal    buy(Character& who, const Item& item, int64_t count = 1);
Deal    sell(Character& who, const Item& item, int64_t count = 1);  // anything carried
Result  buy_back(Character& who, const Sale& sale);

}  // namespace Shop
