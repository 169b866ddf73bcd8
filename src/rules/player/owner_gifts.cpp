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

bool OwnerGifts::give(Character& who, const Creative& creative, std::string_view item) {
	if (!creative.enabled() || item.empty()) return false;
	int64_t& count = who.inventory[item];
	count = std::max(count, STACK);
	return true;
}

int OwnerGifts::give_all(Character& who, const Table<Item>& items) {
	int raised = 0;
	for (const Item& item : items) {
		if (who.inventory.count(item.id) >= STACK) continue;
		who.inventory[item.id] = STACK;
		++raised;
	}
	return raised;
}

bool OwnerGifts::grant_gold(Character& who, const Creative& creative) {
	int64_t& gold = who.wallet.gold;
	if (!creative.is_owner_here(who.state.name) || (gold >= GOLD && gold <= GOLD_MAX)) return false;
	gold = GOLD;
	return true;
}

bool OwnerGifts::grant_kit(Character& who, const Creative& creative, const Table<Item>& items) {
	if (!creative.is_owner_here(who.state.name)) return false;
	const bool raised = who.state.level < LEVEL;
	if (raised) {
		who.state.level = LEVEL;
		who.state.exp = 0;
	}
	return give_all(who, items) > 0 || raised;
}
