#include "rules/player/player.h"
#include <algorithm>
#include "rules/combat/combat.h"
#include "rules/gear/durability.h"
#include "rules/gear/gear_copies.h"
#include "rules/gear/held_items.h"
#include "rules/settings/creative.h"

int Player::gear_plus() const { return _services.creative.is_owner(trim(state.name)) ? Equipment::OWNER_PLUS : 0; }
int Player::plus_of(const std::string& item) const { return std::max(gear_plus(), GearCopies::plus_of(state, item)); }
int Player::plus_in_slot(GearSlot slot) const { return std::max(gear_plus(), GearCopies::worn_plus(*this, slot)); }

int64_t Player::gear_total(int Item::*value) const {
	return Equipment::total(equipment, _services.data.items, value, GearCopies::slot_plus(*this), gear_plus(), broken_slots());
}

std::optional<Player::Condition> Player::dur_in_slot(GearSlot slot) const {
	const Item& item = _services.data.items[equipment[slot]];
	if (!Durability::wears(item)) return std::nullopt;
	const GearCopy copy = GearCopies::worn_entry(*this, slot).value_or(GearCopy{});
	return Condition{Durability::dur_of_entry(copy, item), Durability::max_of(item)};
}

std::vector<GearSlot> Player::broken_slots() const {
	std::vector<GearSlot> broken;
	if (is_owner()) return broken;
	for (const GearSlot slot : ALL_SLOTS) {
		const std::optional<GearCopy> copy = GearCopies::worn_entry(*this, slot);
		if (copy && Durability::is_broken(*copy)) broken.push_back(slot);
	}
	return broken;
}

bool Player::is_broken(GearSlot slot) const {
	const std::vector<GearSlot> broken = broken_slots();
	return std::find(broken.begin(), broken.end(), slot) != broken.end();
}

void Player::wear_weapon() {
	if (is_owner() || _services.creative.enabled()) return;
	bump("wear_swing");
	if (state.stat("wear_swing") % Durability::WEAR_HITS_WEAPON != 0) return;
	const std::string item = equipment[GearSlot::Hand];
	const GearCopies::Wear wear = GearCopies::wear(*this, GearSlot::Hand, _services.data.items);
	if (wear.broke) gear_broke(GearSlot::Hand, item);
	if (wear.worn) equipment_changed();
}

void Player::wear_armour() {
	if (is_owner() || _services.creative.enabled()) return;
	bump("wear_hit");
	if (state.stat("wear_hit") % Durability::WEAR_HITS_ARMOR != 0) return;
	bool any = false;
	for (const GearSlot slot : ALL_SLOTS) {
		const std::string item = equipment[slot];
		if (slot == GearSlot::Hand || _services.data.items[item].def <= 0) continue;
		const GearCopies::Wear wear = GearCopies::wear(*this, slot, _services.data.items);
		any = any || wear.worn;
		if (wear.broke) gear_broke(slot, item);
	}
	if (any) equipment_changed();
}

bool Player::has_shield() const { return HeldItems::shape_of(_services.data.items[equipment[GearSlot::Offhand]]) == "shield"; }

int Player::shield_def() const {
	return has_shield() && !is_broken(GearSlot::Offhand) ? std::max(0, _services.data.items[equipment[GearSlot::Offhand]].def) : 0;
}

double Player::block_ratio() const { return Combat::block_ratio(shield_def(), plus_in_slot(GearSlot::Offhand)); }
std::string Player::weapon_shape() const { return HeldItems::shape_of(_services.data.items[equipment[GearSlot::Hand]]); }

double Player::attack_interval() const {
	return is_owner() ? Combat::OWNER_ATTACK_INTERVAL : Combat::attack_interval(weapon_shape(), plus_in_slot(GearSlot::Hand));
}

std::string Player::attack_speed_label() const {
	return is_owner() ? "제한 없음 (주인장)" : Combat::speed_label(weapon_shape(), plus_in_slot(GearSlot::Hand));
}

EquipResult Player::equip_item(const std::string& asked) {
	const EquipResult result = Equipment::equip(*this, _services.data.items[asked], _services.creative.level_for(state.level));
	if (!result) return result;
	hp_changed(hp, hp_max);  // the status column shows gear too
	equipment_changed();
	return result;
}

EquipResult Player::unequip_slot(GearSlot slot) {
	const EquipResult result = Equipment::unequip(*this, slot);
	if (result) equipment_changed();
	return result;
}
