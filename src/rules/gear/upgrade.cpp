#include "rules/gear/upgrade.h"
#include <algorithm>
#include "rules/gear/durability.h"

using GearCopies::MAX_PLUS, GearCopies::slot_wearing;

double Upgrade::chance(int plus) { return plus >= MAX_PLUS ? 0 : clamp(0.95 * std::pow(0.88, std::max(0, plus)), 0.05, 0.95); }

int64_t Upgrade::cost(int64_t price, int plus) {
	return saturated_sum(150, saturated(static_cast<double>(std::max<int64_t>(1, price)) * 0.4 * (std::max(0, plus) + 1)));
}

int Upgrade::stones(int plus) { return plus < STONE_FROM ? 0 : 1 + (plus - STONE_FROM) / 4; }

Upgrade::Outcome Upgrade::fail_kind(int plus, double roll) {
	if (plus < SAFE_PLUS) return Outcome::Keep;
	return plus >= RISK_PLUS && roll < BREAK_CHANCE ? Outcome::Break : Outcome::Down;
}

int Upgrade::level_of(const Character& who, const Item& item) {
	const GearSlot slot = slot_wearing(who.equipment, item.id);
	if (slot != GearSlot::None) return GearCopies::worn_plus(who, slot);
	const std::vector<GearCopy> carried = GearCopies::bag_entries(who.state, item.id);
	return carried.empty() ? 0 : carried.front().plus;
}

Result Upgrade::can_attempt(const Character& who, const Item& item) {
	if (item.empty() || (slot_wearing(who.equipment, item.id) == GearSlot::None && who.inventory.count(item.id) < 1))
		return refuse("먼저 강화할 물건을 장착해야 해.");
	const int plus = level_of(who, item);
	if (plus >= MAX_PLUS) return refuse("+%d이 끝이야. 더는 못 올려.", MAX_PLUS);
	const int64_t gold = cost(item.price, plus);
	if (who.wallet.gold < gold) return refuse("골드가 모자라 (%d골드 필요)", gold);
	const int64_t have = who.inventory.count(STONE);
	if (have < stones(plus)) return refuse("강화석이 %d개 필요해 (지금 %d개)", stones(plus), have);
	return ok();
}

Upgrade::Attempt Upgrade::attempt(Character& who, const Item& item, double roll, double break_roll) {
	GearCopies::adopt_legacy(who);
	if (const Result may = can_attempt(who, item); !may) return {may};

	const GearSlot slot = slot_wearing(who.equipment, item.id);
	const int from = level_of(who, item);
	Attempt result{ok(), Outcome::Up, from, from + 1, cost(item.price, from), stones(from)};
	who.wallet.add(-result.cost);
	who.take(STONE, result.stones);

	if (roll >= chance(from)) {
		result.kind = fail_kind(from, break_roll);
		result.to = result.kind == Outcome::Keep ? from : result.kind == Outcome::Down ? std::max(0, from - 1) : 0;
	}

	const bool worn = slot != GearSlot::None;
	GearCopy copy = worn ? GearCopies::worn_entry(who, slot).value_or(GearCopy{}) : GearCopies::pop_bag(who.state, item.id);
	copy.plus = result.to;
	if (result.kind == Outcome::Break) {
		if (worn) {
			who.equipment[slot].clear();
			GearCopies::clear_worn(who.state, slot);
		} else {
			who.take(item.id);
		}
	} else if (worn) {
		GearCopies::set_worn(who.state, slot, item.id, copy);
	} else {
		GearCopies::push_bag(who.state, item.id, copy);
	}
	return result;
}

std::string Upgrade::result_text(const Attempt& attempt, std::string_view item_name) {
	switch (attempt.kind) {
		case Outcome::Up:    return fill("성공! %s가 +%d가 됐다!", item_name, attempt.to);
		case Outcome::Keep:  return fill("실패… 다행히 %s는 그대로다. (+%d)", item_name, attempt.to);
		case Outcome::Down:  return fill("실패! %s가 +%d로 떨어졌다…", item_name, attempt.to);
		case Outcome::Break: return fill("쨍그랑! %s가 깨져 버렸다… 욕심이 과했어.", item_name);
		case Outcome::None:  break;
	}
	return attempt.reason;
}

std::string Upgrade::preview_text(int plus, int64_t price) {
	if (plus >= MAX_PLUS) return fill("+%d — 여기가 끝이야!", MAX_PLUS);
	const std::string stone_part = stones(plus) > 0 ? fill(" · 강화석 %d개", stones(plus)) : "";
	const char* risk = plus < SAFE_PLUS ? "실패해도 그대로" : plus < RISK_PLUS ? "실패하면 한 단계 내려감" : "실패하면 깨질 수도 있음!";
	return fill("+%d → +%d   성공 %d%%   %d골드%s   (%s)", plus, plus + 1, round_half_away(chance(plus) * 100), cost(price, plus), stone_part, risk);
}

int64_t Upgrade::repair_all_cost(const Character& who, const Table<Item>& items) {
	int64_t sum = 0;
	const auto add = [&](const GearCopy& copy) {
		const Item* item = copy.dur ? items.find(copy.id) : nullptr;
		if (item) sum = saturated_sum(sum, Durability::repair_cost(item->price, Durability::dur_of_entry(copy, *item), Durability::max_of(*item)));
	};
	for (const GearCopy& copy : who.state.plus_slots.all) add(copy);
	for (const GearCopy& copy : who.state.plus_bag) add(copy);
	return sum;
}

Upgrade::Repair Upgrade::repair_all(Character& who, const Table<Item>& items) {
	const int64_t cost = repair_all_cost(who, items);
	if (cost <= 0) return {refuse("고칠 게 없어. 전부 새것 같아!")};
	if (who.wallet.gold < cost) return {refuse("골드가 모자라 (%d골드 필요)", cost), cost};

	int fixed = 0;
	const auto mend = [&](GearCopy& copy) {
		fixed += copy.dur.has_value();
		copy.dur.reset();
		if (copy.plain()) copy = {};
	};
	for (GearCopy& copy : who.state.plus_slots.all) mend(copy);
	for (GearCopy& copy : who.state.plus_bag) mend(copy);
	std::erase_if(who.state.plus_bag, [](const GearCopy& copy) { return copy.plain(); });
	who.wallet.add(-cost);
	return {ok(), cost, fixed};
}
