// The character that is being played: what it remembers, carries, owns and wears. Rules that change a character are handed
// one of these.
#pragma once
#include "rules/character/character_state.h"

struct Character {
	CharacterState state;
	Inventory      inventory;
	Wallet         wallet;
	WornItems      equipment;

	// Takes things out of the bag, plain copies first. Returns the records of enhanced or worn copies that went with them,
	// the best first, so that the caller can give them back later; plain copies have no record.
	std::vector<GearCopy> take(std::string_view item, int64_t count = 1);
};
