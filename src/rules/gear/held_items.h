// What a hand holds: the weapon's shape, which decides the fight, and the tone of its metal.
#pragma once
#include "rules/content/records.h"
#include "rules/gear/gear_key.h"

namespace HeldItems {

inline constexpr std::string_view DEFAULT_TONE = "steel";

bool is_shape(std::string_view shape);
bool is_two_handed(std::string_view shape);
bool can_offhand(std::string_view shape);  // shield, torch, dagger, none
bool is_tone(std::string_view tone);

std::string shape_of(const Item& item);     // from the item's record, or guessed by its name
std::string tone_of(const Item& item);
std::string key_of(const Item& item);
GearKey     split_key(std::string_view key);  // the shape is not checked; an unknown tone becomes steel

}  // namespace HeldItems
