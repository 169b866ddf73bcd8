#include "rules/character/character.h"

#include "rules/gear/gear_copies.h"

std::vector<GearCopy> Character::take(std::string_view item, int64_t count) {
	const std::vector<GearCopy> before = GearCopies::bag_entries(state, item);
	inventory.take(item, count);
	GearCopies::trim_bag(state, inventory);
	const size_t kept = std::min(before.size(), GearCopies::bag_entries(state, item).size());
	return {before.begin() + static_cast<std::ptrdiff_t>(kept), before.end()};
}
