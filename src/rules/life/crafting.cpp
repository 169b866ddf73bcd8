#include "rules/life/crafting.h"
#include <algorithm>
#include "core/geometry.h"
#include "rules/character/buffs.h"

namespace {

constexpr double BUY_MARKUP = 3, BUY_CAP = 2;  // × the materials' value, × the result's
constexpr double RESALE = 0.9;                 // × the result's value that a market stall pays
constexpr int64_t UNPRICED = 5;                // gold: what a material without a price counts as

std::string power_text(const Item& item) { return item.atk > 0 ? fill("공격 +%d", item.atk) : item.def > 0 ? fill("방어 +%d", item.def) : ""; }

Result all_of(const std::vector<std::string>& reasons) { return {reasons.empty(), join(reasons, ", ")}; }

}  // namespace

Counts Crafting::lacking(const Recipe& recipe, const Inventory& bag) {
	Counts missing;
	for (const auto& [id, need] : recipe.materials)
		if (const int64_t have = bag.count(id); have < need) missing[id] = need - have;
	return missing;
}

Crafting::Check Crafting::check(const Character& who, const Recipe& recipe, std::string_view station) {
	const Counts missing = lacking(recipe, who.inventory);
	std::vector<std::string> reasons;
	if (who.state.level < recipe.req_level) reasons.push_back(fill("%d레벨 필요", recipe.req_level));
	if (who.wallet.gold < recipe.gold) reasons.push_back(fill("제작비 %d골드 부족", recipe.gold - who.wallet.gold));
	if (!station.empty() && station != recipe.station) reasons.push_back(fill("여기서는 못 만드네. %s로 가게", station_name(recipe.station)));
	if (!missing.empty()) reasons.push_back("재료 부족");
	return {all_of(reasons), missing};
}

Crafting::Check Crafting::craft(Character& who, const Recipe& recipe, std::string_view station) {
	Check checked = check(who, recipe, station);
	if (!checked) return checked;
	for (const auto& [id, need] : recipe.materials) who.take(id, need);
	who.wallet.add(-recipe.gold);
	who.inventory.add(recipe.result, recipe.count);
	return checked;
}

int64_t Crafting::buy_price(const Recipe& recipe, const Table<Item>& items) {
	double value = 0;  // a real number, which can't overflow, whatever the content says
	for (const auto& [id, need] : recipe.materials)
		value += static_cast<double>(items[id].price > 0 ? items[id].price : UNPRICED) * static_cast<double>(need);
	double total = value * BUY_MARKUP + static_cast<double>(recipe.gold);
	if (const int64_t price = items[recipe.result].price; price > 0) {
		const double made = static_cast<double>(price) * static_cast<double>(recipe.count);
		total = std::max(std::min(total, made * BUY_CAP), std::floor(made * RESALE) + 1);
	}
	return std::max<int64_t>(1, saturated(total));
}

Result Crafting::buy_check(const Character& who, const Recipe& recipe, const Table<Item>& items) {
	const int64_t price = buy_price(recipe, items);
	std::vector<std::string> reasons;
	if (who.state.level < recipe.req_level) reasons.push_back(fill("%d레벨 필요", recipe.req_level));
	if (who.wallet.gold < price) reasons.push_back(fill("%d골드 모자라", price - who.wallet.gold));
	return all_of(reasons);
}

Result Crafting::buy_with_gold(Character& who, const Recipe& recipe, const Table<Item>& items) {
	const Result may = buy_check(who, recipe, items);
	if (!may) return may;
	who.wallet.add(-buy_price(recipe, items));
	who.inventory.add(recipe.result, recipe.count);
	return may;
}

std::string Crafting::station_name(std::string_view station) {
	return station == "smith" ? "대장간" : station == "tanner" ? "가죽공방" : station == "alchemist" ? "연금술방" : std::string(station);
}

std::string_view Crafting::category(const Item& result) {
	if (result.type == "weapon" || result.type == "potion" || result.type == "food") return result.type;
	return result.type == "armor" || result.type == "shield" || result.type == "accessory" ? "armor" : "etc";
}

std::string Crafting::Row::material_text() const {
	std::vector<std::string> parts;
	for (const Material& m : materials) parts.push_back(fill("%s %d/%d", m.name, m.have, m.need));
	if (recipe->gold > 0) parts.push_back(fill("삯 %d골드", recipe->gold));
	return join(parts, " · ");
}

std::vector<Crafting::Row> Crafting::list(const Character& who, const GameData& data, std::string_view tab, std::string_view query) {
	const std::string wanted = lower(trim(query));
	std::vector<Row> rows;
	for (const Recipe& recipe : data.recipes) {
		if (tab != "all" && tab != category(data.items[recipe.result])) continue;
		Row row;
		row.recipe = &recipe;
		row.name = data.items.name_of(recipe.result);
		std::string words = row.name + " " + recipe.id;
		for (const auto& [id, need] : recipe.materials) {
			row.materials.push_back({data.items.name_of(id), need, who.inventory.count(id)});
			words += " " + row.materials.back().name;
		}
		if (!contains(lower(words), wanted)) continue;
		static_cast<Check&>(row) = check(who, recipe);
		rows.push_back(std::move(row));
	}
	std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) {
		if (a.ok != b.ok) return a.ok;
		if (a.recipe->req_level != b.recipe->req_level) return a.recipe->req_level < b.recipe->req_level;
		return a.name != b.name ? a.name < b.name : a.recipe->id < b.recipe->id;
	});
	return rows;
}

std::string Crafting::spec_text(const Item& item) {
	const std::string power = power_text(item);
	if (!power.empty()) return power;
	const Buff*       buff  = item.type == "potion" ? Buffs::info(Buffs::buff_for(item)) : nullptr;
	const std::string heals = item.heal > 0 ? fill("회복 +%d", item.heal) : "";
	return heals + (buff && !heals.empty() ? ", " : "") + (buff ? std::string(buff->desc) : "");
}

std::string Crafting::spec_compare(const Item& item, const Item& worn) {
	int Item::*const power = item.atk > 0 ? &Item::atk : &Item::def;
	if (item.*power <= 0) return "";
	if (worn.empty()) return "새것!";
	const int64_t gain = int64_t{item.*power} - worn.*power;
	return gain > 0 ? fill("▲%d", gain) : gain < 0 ? fill("▼%d", -gain) : "=";
}
