// How worn and how enhanced each single copy of an item is. A copy without a record is as new and at +0. Records of
// carried copies are in a list; the record of a worn item is kept at its slot, and counts only while that item is worn
// there.
#pragma once
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace GearCopies {

inline constexpr int MAX_PLUS = 20;

GearSlot                slot_wearing(const WornItems& worn, std::string_view item);  // None when no slot does
int                     worn_plus(const Character& who, GearSlot slot);
std::optional<GearCopy> worn_entry(const Character& who, GearSlot slot);
PerSlot<int>            slot_plus(const Character& who);
std::vector<GearCopy>   bag_entries(const CharacterState& state, std::string_view item);  // the best first
int                     plus_of(const CharacterState& state, std::string_view item);      // the best of all copies

// What is plain, or at its full durability of `dur_max`, leaves no entry.
void set_worn(CharacterState& state, GearSlot slot, std::string_view item, GearCopy copy, int dur_max = -1);
void clear_worn(CharacterState& state, GearSlot slot);
void push_bag(CharacterState& state, std::string_view item, GearCopy copy);
// Takes the best record of this item out of the list. `carried`: how many copies are in the bag; if some of them are
// plain, a plain one is better than a worn-down copy at +0.
GearCopy pop_bag(CharacterState& state, std::string_view item, int64_t carried = -1);

void trim_bag(Character& who);      // Removes records when there are more of them than copies; the best stay. Character::take calls this
void adopt_legacy(Character& who);  // for old saves, which had one enhancement for all copies of an item

struct Wear {
	bool worn = false, broke = false;
	int  dur = 0, dur_max = 0;
};
Wear wear(Character& who, GearSlot slot, const Table<Item>& items, int amount = 1);

}  // namespace GearCopies
