#include "rules/character/food_rule.h"
#include <algorithm>

bool FoodRule::is_food(const Item& item) { return item.type == "food" || item.type == "fish"; }
bool FoodRule::is_drinkable(const Item& item) { return item.type == "potion" && item.effect.empty(); }
int FoodRule::potion_heal(const Item& item) { return is_drinkable(item) ? item.heal : 0; }
int FoodRule::power(const Item& item) { return item.heal > 0 ? item.heal : std::max(5, std::clamp(item.grade, 0, 1000) * 10); }
