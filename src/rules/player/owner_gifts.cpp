#include "rules/player/owner_gifts.h"
#include <algorithm>
#include <tuple>
#include "core/text.h"
#include "rules/settings/creative.h"

std::vector<const Item*> OwnerGifts::catalog(const Table<Item>& items, std::string_view tab, std::string_view search) {
	const std::string wanted = lower(trim(search));
	std::vector<const Item*> shown;
	for (const Item& item : items)
		if ((tab == "all" || item.type == tab) && (contains(lower(item.name), wanted) || contains(item.id, wanted))) shown.push_back(&item);
	std::sort(shown.begin(), shown.end(), [](const Item* a, const Item* b) {
		return std::tie(a->grade, a->name, a->id) < std::tie(b->grade, b->name, b->id);
	});
	return shown;
}

bool OwnerGifts::give(const Creative& creative, Inventory& bag, std::string_view item) {
	if (!creative.enabled() || item.empty()) return false;
	bag[item] = STACK;
	return true;
}

int OwnerGifts::give_all(Inventory& bag, const Table<Item>& items) {
	int raised = 0;
	for (const Item& item : items) {
		if (bag.count(item.id) >= STACK) continue;
		bag[item.id] = STACK;
		++raised;
	}
	return raised;
}

bool OwnerGifts::grant_gold(const Creative& creative, Wallet& wallet, std::string_view name) {
	if (!creative.is_owner_here(name) || (wallet.gold >= GOLD && wallet.gold <= GOLD_MAX)) return false;
	wallet.gold = GOLD;
	return true;
}

bool OwnerGifts::grant_kit(const Creative& creative, CharacterState& state, Inventory& bag, const Table<Item>& items) {
	if (!creative.is_owner_here(state.name)) return false;
	const bool raised = state.level < LEVEL;
	if (raised) {
		state.level = LEVEL;
		state.exp = 0;
	}
	return give_all(bag, items) > 0 || raised;
}
