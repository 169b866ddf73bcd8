// What counts as food and drink, and how much it heals.
#pragma once
#include "rules/content/records.h"

namespace FoodRule {

bool is_food(const Item& item);       // fish too
bool is_drinkable(const Item& item);  // a potion without an effect: those are used, not drunk
int  potion_heal(const Item& item);   // 0 for anything but a potion
int  power(const Item& item);         // what food heals, also when its record says nothing

}  // namespace FoodRule
