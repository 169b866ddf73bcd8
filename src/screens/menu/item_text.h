// What a thing is and does, in the same words wherever it is shown.
#pragma once
#include "core/colour.h"
#include "rules/content/records.h"
#include "rules/settings/platform.h"

class  Game;
struct HudLinks;
struct ItemCell;

namespace ItemText {

Colour      colour(const Item& item);                // the background colour of its cell
std::string short_name(std::string_view name);       // for a cell: six characters
std::string extra(const Item& item, PlayedBy by);    // "공격 +5", or what using it does
std::string use(const Item& item, PlayedBy by);      // what using it does, "" for nothing
std::string durability(const Game& game, const Item& item, bool fresh = false);  // "" for what doesn't wear
// `fresh`: describes a new copy, as the shop sells it, and not the copy that the player wears or carries.
std::string info(const Game& game, const Item& item, int64_t count = 1, bool fresh = false);

ItemCell    cell(const HudLinks& links, const Item& item, int64_t count);
ItemCell    pet_cell(const HudLinks& links);  // the friend that follows

}  // namespace ItemText
