// What counts as food and drink, and how much it heals.
#pragma once
#include "rules/content/records.h"

namespace FoodRule {

bool is_food(const Item& item);       // fish too
bool is_drinkable(const Item& item);  // false for a potion with an effect, such as a way home: it can only be used from the bag
int  potion_heal(const Item& item);   // 0 for what is not drinkable
int  power(const Item& item);         // how much this food heals; when its record doesn't say, a common value

}  // namespace FoodRule
