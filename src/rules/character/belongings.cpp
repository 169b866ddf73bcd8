#include "rules/character/belongings.h"
#include <algorithm>
#include "core/geometry.h"

void Inventory::add(std::string_view item, int64_t count) {
	if (item.empty() || count < 1) return;
	int64_t& have = (*this)[item];
	have = saturated_sum(have, count);
}

void Inventory::take(std::string_view item, int64_t count) {
	int64_t* have = find(item);
	if (!have || count < 1) return;
	if (*have > count) *have -= count;
	else erase(item);
}

void Wallet::add(int64_t amount) { gold = std::max<int64_t>(0, saturated_sum(gold, amount)); }

constexpr std::string_view SLOT_KEYS[GEAR_SLOTS + 1] = {"hand", "head", "body", "hands", "feet", "offhand", "accessory", ""};

std::string_view slot_key(GearSlot slot) { return SLOT_KEYS[static_cast<size_t>(slot)]; }

GearSlot slot_of_key(std::string_view key) {
	return static_cast<GearSlot>(std::find(std::begin(SLOT_KEYS), std::end(SLOT_KEYS) - 1, key) - std::begin(SLOT_KEYS));
}

void fields(Fields& f, Wallet& wallet) {
	f("gold", wallet.gold);
	f.rest(wallet.unknown);
}

void fields(Fields& f, WornItems& worn) {
	for (const GearSlot slot : ALL_SLOTS) f(slot_key(slot), worn[slot]);
}
