// The seven slots for gear: which item goes where, who may wear it, and what enhancement adds.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

struct EquipResult : Result {
	GearSlot    slot = GearSlot::None;
	std::string item;        // put on or taken off
	std::string unequipped;  // what gave way, "" for nothing
};

namespace Equipment {

inline constexpr int    MAX_PLUS = 99, OWNER_PLUS = 99;  // the highest enhancement that counts, and the least that the owner's gear has
inline constexpr double PER_PLUS = 0.06;                 // of the base value, per level

std::string slot_name(GearSlot slot);
GearSlot    slot_of(const Item& item);
Result      can_equip(const Item& item, int level);
// Each copy takes its enhancement and its wear along, from the bag into the slot and back.
EquipResult equip(Character& who, const Item& item, int level);
EquipResult unequip(Character& who, GearSlot slot);

std::string plus_label(int plus);  // " +5", "" for none
double      plus_multiplier(int plus);
int64_t     raised(int64_t base, int plus);

// The sum of one value over all worn items, each raised by its enhancement, which is `floor` at least. Broken items add
// nothing.
int64_t total(const WornItems& worn, const Table<Item>& items, int Item::*value, const PerSlot<int>& plus, int floor, const std::vector<GearSlot>& broken);

}  // namespace Equipment
