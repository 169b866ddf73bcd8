#include "rules/gear/gear_copies.h"
#include <algorithm>
#include "rules/gear/durability.h"

namespace {

int plus(const GearCopy& copy) { return std::clamp(copy.plus, 0, GearCopies::MAX_PLUS); }

GearCopy tidy(GearCopy copy, std::string_view item) {
	copy.id = std::string(item);
	copy.plus = plus(copy);
	if (copy.dur) copy.dur = std::max(0, *copy.dur);
	return copy;
}

// Enhancement first, then durability, of which a whole copy has most.
bool better(const GearCopy& a, const GearCopy& b) {
	if (plus(a) != plus(b)) return plus(a) > plus(b);
	return a.dur.value_or(INT32_MAX) > b.dur.value_or(INT32_MAX);
}

}  // namespace

GearSlot GearCopies::slot_wearing(const WornItems& worn, std::string_view item) {
	const auto at = std::find_if(std::begin(ALL_SLOTS), std::end(ALL_SLOTS), [&](GearSlot slot) { return worn[slot] == item; });
	return item.empty() || at == std::end(ALL_SLOTS) ? GearSlot::None : *at;
}

std::optional<GearCopy> GearCopies::worn_entry(const Character& who, GearSlot slot) {
	const GearCopy& copy = who.state.plus_slots[slot];
	if (copy.id.empty() || copy.id != who.equipment[slot]) return std::nullopt;
	return tidy(copy, copy.id);
}

int GearCopies::worn_plus(const Character& who, GearSlot slot) {
	const std::optional<GearCopy> copy = worn_entry(who, slot);
	return copy ? copy->plus : 0;
}

PerSlot<int> GearCopies::slot_plus(const Character& who) {
	PerSlot<int> all;
	for (const GearSlot slot : ALL_SLOTS) all[slot] = worn_plus(who, slot);
	return all;
}

std::vector<GearCopy> GearCopies::bag_entries(const CharacterState& state, std::string_view item) {
	std::vector<GearCopy> copies;
	for (const GearCopy& copy : state.plus_bag)
		if (copy.id == item) copies.push_back(tidy(copy, item));
	std::stable_sort(copies.begin(), copies.end(), better);
	return copies;
}

int GearCopies::plus_of(const CharacterState& state, std::string_view item) {
	int best = static_cast<int>(std::clamp<int64_t>(state.plus.get(item, 0), 0, MAX_PLUS));
	for (const GearCopy& copy : state.plus_slots.all)
		if (copy.id == item) best = std::max(best, plus(copy));
	for (const GearCopy& copy : state.plus_bag)
		if (copy.id == item) best = std::max(best, plus(copy));
	return best;
}

void GearCopies::set_worn(CharacterState& state, GearSlot slot, std::string_view item, GearCopy copy, int dur_max) {
	copy = tidy(std::move(copy), item);
	if (copy.dur && dur_max >= 0 && *copy.dur >= dur_max) copy.dur.reset();
	state.plus_slots[slot] = item.empty() || copy.plain() ? GearCopy{} : std::move(copy);
}

void GearCopies::clear_worn(CharacterState& state, GearSlot slot) { state.plus_slots[slot] = {}; }

void GearCopies::push_bag(CharacterState& state, std::string_view item, GearCopy copy) {
	if (!item.empty() && !copy.plain()) state.plus_bag.push_back(tidy(std::move(copy), item));
}

GearCopy GearCopies::pop_bag(CharacterState& state, std::string_view item, int64_t carried) {
	auto best = state.plus_bag.end();
	int64_t entries = 0;
	for (auto copy = state.plus_bag.begin(); copy != state.plus_bag.end(); ++copy) {
		if (copy->id != item) continue;
		++entries;
		if (best == state.plus_bag.end() || better(*copy, *best)) best = copy;
	}
	if (best == state.plus_bag.end() || (carried > entries && plus(*best) == 0)) return {};
	GearCopy copy = tidy(*best, item);
	state.plus_bag.erase(best);
	return copy;
}

void GearCopies::trim_bag(Character& who) {
	CharacterState& state = who.state;
	OrderedMap<std::vector<GearCopy>> by_item;
	for (const GearCopy& copy : state.plus_bag) by_item[copy.id].push_back(copy);

	state.plus_bag.clear();
	for (auto& [item, copies] : by_item) {
		std::stable_sort(copies.begin(), copies.end(), better);
		const int64_t stocked = std::max<int64_t>(0, state.market.goods.get(item, 0));
		const size_t room = static_cast<size_t>(std::min<int64_t>(saturated_sum(who.inventory.count(item), stocked), static_cast<int64_t>(copies.size())));
		for (size_t i = 0; i < room; ++i) push_bag(state, item, copies[i]);
	}
}

void GearCopies::adopt_legacy(Character& who) {
	CharacterState& state = who.state;
	if (state.plus.empty()) return;
	for (const auto& [item, level] : state.plus) {
		const int plus = static_cast<int>(std::clamp<int64_t>(level, 0, MAX_PLUS));
		if (const GearSlot slot = slot_wearing(who.equipment, item); slot != GearSlot::None) {
			GearCopy copy = worn_entry(who, slot).value_or(GearCopy{});
			copy.plus = std::max(copy.plus, plus);
			set_worn(state, slot, item, copy);
		} else if (who.inventory.count(item) > 0 && bag_entries(state, item).empty()) {
			push_bag(state, item, {"", plus});
		}
	}
	state.plus.clear();
	trim_bag(who);
}

GearCopies::Wear GearCopies::wear(Character& who, GearSlot slot, const Table<Item>& items, int amount) {
	const Item& item = items[who.equipment[slot]];
	if (amount <= 0 || !Durability::wears(item)) return {};
	GearCopy copy = worn_entry(who, slot).value_or(GearCopy{});
	const int dur_max = Durability::max_of(item), before = Durability::dur_of_entry(copy, item);
	if (before <= 0) return {false, false, 0, dur_max};

	copy.dur = std::max(0, before - amount);
	set_worn(who.state, slot, item.id, copy, dur_max);
	return {true, *copy.dur <= 0, *copy.dur, dur_max};
}
