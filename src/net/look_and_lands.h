// What others see of a player: clothes, weapons, and the houses on their land.
#pragma once
#include "rules/character/character_state.h"

class GameData;
class Player;

// Keys without the item: "sword:steel", "none".
struct Look {
	std::string          right = "none", left = "none";  // hands
	PerSlot<std::string> worn;                           // of WornGear::PARTS
	std::string          pet;                            // the species that follows, "" for none

	void pack(auto& p) { p(right, left, worn[GearSlot::Body], worn[GearSlot::Head], worn[GearSlot::Hands], worn[GearSlot::Feet], pet); }
	void tidy();  // drops clothes and weapons that this game doesn't know
	bool operator==(const Look&) const = default;
};
Look look_of(const Player& player, const GameData& data);

using Lands = OrderedMap<Land>;  // by "cx:cz": name, kind and blocks

// A land as it travels: three bytes a block.
struct PackedLand {
	std::string      id, name, kind;
	std::vector<int> blocks;

	void pack(auto& p) { p(id, name, kind, blocks); }
};
using PackedLands = std::vector<PackedLand>;

inline constexpr size_t MAX_PLOTS = 32;  // that a player tells others about: so nobody else buys them
inline constexpr size_t MAX_LANDS = 8;   // the first of these, of which they also show the blocks

PackedLands pack_lands(const Lands& lands);  // those with houses come first
void        unpack_land(const PackedLand& packed, Lands& lands);  // adds all blocks that can be read and may stand there
