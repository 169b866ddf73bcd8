#include "rules/character/character.h"

#include "rules/gear/gear_copies.h"

std::vector<GearCopy> Character::take(std::string_view item, int64_t count) {
	const std::string id(item);  // a copy: `item` may refer to a key of the bag, which is gone with the last piece
	const std::vector<GearCopy> before = GearCopies::bag_entries(state, id);
	inventory.take(id, count);
	GearCopies::trim_bag(*this);
	const size_t kept = std::min(before.size(), GearCopies::bag_entries(state, id).size());
	return {before.begin() + static_cast<std::ptrdiff_t>(kept), before.end()};
}
