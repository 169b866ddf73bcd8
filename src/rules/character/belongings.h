// What a character carries and wears: bag, purse and the seven slots.
#pragma once
#include "core/fields.h"

// Every count is at least 1: what runs out leaves the bag.
struct Inventory : Counts {
	using Counts::Counts;

	int64_t count(std::string_view item) const { return get(item, 0); }
	void add(std::string_view item, int64_t count = 1);   // an empty id or a count below 1 changes nothing
	void take(std::string_view item, int64_t count = 1);  // at most what is there
};

struct Wallet {
	int64_t     gold = 0;  // never negative
	std::string unknown;

	void add(int64_t amount);  // stops at the ends: neither debts nor overflow
};

enum class GearSlot { Hand, Head, Body, Hands, Feet, Offhand, Accessory, None };
inline constexpr int GEAR_SLOTS = 7;
inline constexpr GearSlot ALL_SLOTS[GEAR_SLOTS] = {GearSlot::Hand, GearSlot::Head, GearSlot::Body, GearSlot::Hands,
                                                   GearSlot::Feet, GearSlot::Offhand, GearSlot::Accessory};

std::string_view slot_key(GearSlot slot);      // "hand", …, as content and saves write it
GearSlot slot_of_key(std::string_view key);    // None for anything else

template <class T>
struct PerSlot {
	std::array<T, GEAR_SLOTS> all{};

	T& operator[](GearSlot slot) { return all[static_cast<size_t>(slot)]; }
	const T& operator[](GearSlot slot) const { return all[static_cast<size_t>(slot)]; }
	friend bool operator==(const PerSlot& a, const PerSlot& b) { return a.all == b.all; }
};

using WornItems = PerSlot<std::string>;  // item ids, "" for an empty slot

void fields(Fields& f, Wallet& wallet);
void fields(Fields& f, WornItems& worn);
