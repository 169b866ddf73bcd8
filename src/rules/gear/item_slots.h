// In which cell of the bag each thing lies. What the character owns is in the inventory. The arrangement follows it, and
// never changes it. The first row are the quick slots, which are also shown while one plays; the rest is the bag.
#pragma once
#include "rules/character/character_state.h"
#include "rules/content/game_data.h"

namespace ItemSlots {

using Layout = std::vector<BagSlot>;  // an empty cell has no id

inline constexpr int COLS = 9, HOTBAR = COLS, MIN_ROWS = 5;
inline constexpr int MAX_STACK = 99;
inline constexpr int FOOD_INDEX = 1, POTION_INDEX = 2;  // quick slots that the keys 2 and 3 use
inline constexpr const char* OWNER_FOOD_ID = "potion_elixir";

inline bool is_empty(const BagSlot& slot) { return slot.id.empty() || slot.count <= 0; }
std::string id_at(const Layout& layout, int index);  // "" for an empty cell or none
Counts      totals(const Layout& layout);

// Fits a saved arrangement to the inventory. Things stay in their cells as far as the character still has them; new ones
// go onto stacks of their kind, or into free cells behind the quick slots. `held`: what the pointer is carrying, which
// lies in no cell.
Layout normalize(const Layout& saved, const Inventory& bag, const BagSlot& held = {});
Layout tidy(const Layout& layout, const Table<Item>& items);  // merged and sorted; quick slots keep their places
Layout to_save(Layout layout);                                // without the empty end

// Returns what the pointer carries afterwards. An index outside the bag changes nothing.
BagSlot take(Layout& layout, int index, bool half = false);
BagSlot place(Layout& layout, int index, const BagSlot& held);      // puts, merges or swaps
BagSlot place_one(Layout& layout, int index, const BagSlot& held);
void    give_back(Layout& layout, BagSlot held);                    // puts everything back; the bag grows if it must

void fill_owner_slots(Layout& layout, const Table<Item>& items);    // the best food and potion to the keys 2 and 3

}  // namespace ItemSlots
