// The village shop: what it sells, and what it pays for what others bring.
#pragma once
#include "core/result.h"
#include "rules/character/belongings.h"
#include "rules/content/game_data.h"

namespace Shop {

inline constexpr int SELL_PERCENT = 40;  // of the price

struct Deal : Result {
	int64_t gold = 0;  // paid or received
};

std::vector<const Item*> stock(const Table<Item>& items);  // cheapest first
int64_t sell_price(const Item& item);                      // for one, at least 1
Deal    buy(const Item& item, int64_t count, Inventory& bag, Wallet& wallet);
Deal    sell(const Item& item, int64_t count, Inventory& bag, Wallet& wallet);  // anything carried; the caller tidies gear records

}  // namespace Shop
