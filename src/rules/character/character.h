// Whoever plays: what they remember, carry, own and wear. Rules that change a character take one of these.
#pragma once
#include "rules/character/character_state.h"

struct Character {
	CharacterState state;
	Inventory      inventory;
	Wallet         wallet;
	WornItems      equipment;

	// Takes things out of the bag, plain copies first. Returns the records of the copies that go with them, the best
	// first, for whoever may bring them back; plain copies have none.
	std::vector<GearCopy> take(std::string_view item, int64_t count = 1);
};
