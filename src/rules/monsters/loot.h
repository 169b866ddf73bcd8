// What a kill pays: the same drop for the same kill of the same character, on every device and after every reload.
#pragma once
#include "rules/character/character.h"
#include "rules/content/records.h"

namespace Loot {

// What a kill drops. `kill_index`: how many of this kind the character has killed before. `luck`: every chance is higher
// by this share.
Reward roll(const Monster& monster, int64_t kill_index, int64_t save_seed, double luck = 0);
void   grant(Character& who, const Reward& reward);  // items and gold, not experience

}  // namespace Loot
