// What armour looks like on a body: a key of shape and tone for each of the four parts.
#pragma once
#include "rules/character/belongings.h"
#include "rules/content/game_data.h"
#include "rules/gear/gear_key.h"

namespace WornGear {

// The slots whose gear can be seen on the body. What the hands hold is in HeldItems.
inline constexpr GearSlot PARTS[] = {GearSlot::Body, GearSlot::Head, GearSlot::Hands, GearSlot::Feet};

bool is_shape(GearSlot part, std::string_view shape);
bool is_tone(std::string_view tone);
std::string shape_of(GearSlot part, const Item& item);
std::string tone_of(const Item& item, std::string_view shape);
std::string key_of(GearSlot part, const Item& item);  // "none" for nothing worn
GearKey     split_key(std::string_view key);          // neither shape nor tone is checked
PerSlot<std::string> gear_from_equipment(const WornItems& worn, const Table<Item>& items);  // keys of PARTS

int tier_of(std::string_view tone);  // 0..3: how much is on the model
struct Accents { const char* trim = ""; const char* plume = ""; const char* strap = ""; };
Accents accents_of(std::string_view tone);  // materials of small pieces, "" for none

}  // namespace WornGear
