#include "rules/gear/equipment.h"
#include <algorithm>
#include "rules/gear/durability.h"
#include "rules/gear/gear_copies.h"

std::string Equipment::slot_name(GearSlot slot) {
	constexpr const char* NAMES[] = {"손", "머리", "몸", "장갑", "신발", "보조", "장신구", ""};
	return NAMES[static_cast<int>(slot)];
}

GearSlot Equipment::slot_of(const Item& item) {
	const GearSlot own = slot_of_key(item.slot);
	if (own != GearSlot::None) return own;
	if (item.type == "weapon") return GearSlot::Hand;
	if (item.type == "armor") return GearSlot::Body;
	if (item.type == "shield") return GearSlot::Offhand;
	if (item.type == "accessory") return GearSlot::Accessory;
	return GearSlot::None;
}

Result Equipment::can_equip(const Item& item, int level) {
	if (item.empty()) return refuse("그런 물건이 없네.");
	if (slot_of(item) == GearSlot::None) return refuse("이건 입는 물건이 아니야.");
	if (level < item.req_level) return refuse("레벨 %d부터 쓸 수 있어.", item.req_level);
	return ok();
}

EquipResult Equipment::equip(Character& who, const Item& item, int level) {
	if (const Result fits = can_equip(item, level); !fits) return {fits};
	if (who.inventory.count(item.id) < 1) return {refuse("가방에 없네.")};

	const GearSlot slot = slot_of(item);
	const GearCopy copy = GearCopies::pop_bag(who.state, item.id, who.inventory.count(item.id));
	const std::string before = std::exchange(who.equipment[slot], item.id);
	who.inventory.take(item.id);
	who.inventory.add(before);
	GearCopies::push_bag(who.state, before, who.state.plus_slots[slot]);  // the record at the slot belongs to the item worn there, whatever id the record has
	GearCopies::set_worn(who.state, slot, item.id, copy, Durability::max_of(item));
	GearCopies::trim_bag(who);
	return {ok(), slot, item.id, before};
}

EquipResult Equipment::unequip(Character& who, GearSlot slot) {
	if (slot == GearSlot::None) return {refuse("그런 칸은 없어.")};
	if (who.equipment[slot].empty()) return {refuse("그 칸은 비어 있어.")};

	const GearCopy copy = GearCopies::worn_entry(who, slot).value_or(GearCopy{});
	const std::string item = std::exchange(who.equipment[slot], "");
	who.inventory.add(item);
	GearCopies::clear_worn(who.state, slot);
	GearCopies::push_bag(who.state, item, copy);
	return {ok(), slot, item};
}

std::string Equipment::plus_label(int plus) { return plus <= 0 ? "" : fill(" +%d", std::min(plus, MAX_PLUS)); }
double Equipment::plus_multiplier(int plus) { return 1 + std::clamp(plus, 0, MAX_PLUS) * PER_PLUS; }

int64_t Equipment::raised(int64_t base, int plus) {
	if (plus <= 0 || base <= 0) return base;
	return rounded(static_cast<double>(base) * plus_multiplier(plus));
}

int64_t Equipment::total(const WornItems& worn, const Table<Item>& items, int Item::*value, const PerSlot<int>& plus, int floor, const std::vector<GearSlot>& broken) {
	int64_t sum = 0;
	for (const GearSlot slot : ALL_SLOTS) {
		if (std::find(broken.begin(), broken.end(), slot) != broken.end()) continue;
		if (const Item* item = items.find(worn[slot])) sum += raised(item->*value, std::max(floor, plus[slot]));
	}
	return sum;
}
