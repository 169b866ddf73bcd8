// Market day: once a month there are eight stalls on the plaza. The player may rent one for the day and put things on it;
// customers buy some, and what is left comes back in the evening. Days are those of the game, by `CharacterState::clock`.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Market {

inline constexpr int     SLOTS        = 8;
inline constexpr int64_t RENT         = 200;  // gold
inline constexpr int     SELL_PERCENT = 90;   // of the price
inline constexpr double  CUSTOMER_SEC = 12;   // s from one customer to the next

int    rented_slot(const CharacterState& state);  // 0..7; -1 for none today
Result can_rent(const Character& who, int slot);
Result rent(Character& who, int slot);

inline const Counts& goods(const CharacterState& state) { return state.market.goods; }
Result  stock(Character& who, const std::string& item, int64_t count = 1);    // from the bag onto the stall
Result  unstock(Character& who, const std::string& item, int64_t count = 1);  // and back
int64_t price_of(const Item& item);                                           // what a customer pays for one
int64_t booth_value(const CharacterState& state, const Table<Item>& items);

struct Sale {
	std::string item;  // "" when nothing lies there
	int64_t     gold = 0;
};
Sale   serve_customer(Character& who, const Table<Item>& items, int64_t which);  // `which`: the customer's number. One after the other, they buy one of each kind
Counts close(Character& who);                                                    // what came back

}  // namespace Market
