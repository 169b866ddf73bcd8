#include "rules/gear/item_slots.h"

#include "core/text.h"
#include "rules/character/food_rule.h"

#include <algorithm>

namespace ItemSlots {

namespace {

constexpr std::string_view TYPE_ORDER[] = {"weapon", "shield", "armor", "accessory", "tool", "potion", "food", "fish", "seed", "egg", "material"};

// Only spoiled saves have more than this of an item. Then one cell holds them all, so that the bag stays small enough to
// be drawn.
constexpr int64_t HOARD = 100 * MAX_STACK;

bool inside(const Layout& layout, int index) { return index >= 0 && index < std::ssize(layout); }

BagSlot stack(const std::string& id, int64_t count) { return count > 0 ? BagSlot{id, count} : BagSlot{}; }

int64_t room_in(const BagSlot& slot) { return MAX_STACK - slot.count; }

void pad(Layout& layout) {
	size_t rows = std::max<size_t>(MIN_ROWS, (layout.size() + COLS - 1) / COLS);
	layout.resize(rows * COLS);
}

// Where a new thing goes: onto a stack of its kind that has room (also in the quick slots), else into an empty cell of the
// bag, else into a new row.
size_t space_for(Layout& layout, const std::string& id) {
	for (size_t i = 0; i < layout.size(); i++)
		if (!is_empty(layout[i]) && layout[i].id == id && room_in(layout[i]) > 0) return i;
	for (size_t i = HOTBAR; i < layout.size(); i++)
		if (is_empty(layout[i])) return i;
	layout.resize(layout.size() + COLS);
	return layout.size() - COLS;
}

std::string tidy_key(const std::string& id, const Table<Item>& items) {
	const Item* item = items.find(id);
	auto rank = item ? std::find(std::begin(TYPE_ORDER), std::end(TYPE_ORDER), item->type) : std::end(TYPE_ORDER);
	return fill("%02d|%02d|%s", rank - std::begin(TYPE_ORDER), 99 - (item ? std::clamp(item->grade, 0, 99) : 1), id);
}

// The cell that is worth most; among equals the one with the smaller id, then the first. -1 when no cell is worth
// anything.
template <class Worth>
int best(const Layout& layout, int skip, const Worth& worth) {
	int found = -1, most = 0;
	for (int i = 0; i < std::ssize(layout); i++) {
		if (i == skip || is_empty(layout[size_t(i)])) continue;
		int much = worth(layout[size_t(i)].id);
		if (much < most || much <= 0 || (much == most && layout[size_t(i)].id >= layout[size_t(found)].id)) continue;
		found = i;
		most  = much;
	}
	return found;
}

}  // namespace

std::string id_at(const Layout& layout, int index) {
	return inside(layout, index) && !is_empty(layout[size_t(index)]) ? layout[size_t(index)].id : "";
}

Counts totals(const Layout& layout) {
	Counts sums;
	for (auto& slot : layout)
		if (!is_empty(slot)) sums[slot.id] += slot.count;
	return sums;
}

Layout normalize(const Layout& saved, const Inventory& bag, const BagSlot& held) {
	std::vector<std::pair<std::string, int64_t>> wanted;  // by id: what isn't placed yet, in the order of characters
	for (auto& [id, count] : bag)
		if (int64_t left = count - (id == held.id ? held.count : 0); !id.empty() && left > 0) wanted.push_back({id, left});
	std::sort(wanted.begin(), wanted.end());

	Layout layout;
	layout.reserve(saved.size());
	for (auto& slot : saved) {
		auto want = std::lower_bound(wanted.begin(), wanted.end(), slot.id, [](auto& a, auto& id) { return a.first < id; });
		bool is   = !is_empty(slot) && want != wanted.end() && want->first == slot.id;
		int64_t count = is ? std::min({slot.count, want->second, slot.count > HOARD ? slot.count : MAX_STACK}) : 0;
		if (is) want->second -= count;
		layout.push_back(stack(slot.id, count));
	}
	pad(layout);
	for (auto& [id, left] : wanted)
		if (left > 0) give_back(layout, {id, left});
	return layout;
}

Layout tidy(const Layout& given, const Table<Item>& items) {
	Layout layout = given;
	pad(layout);
	Counts pool = totals({layout.begin() + HOTBAR, layout.end()});
	std::fill(layout.begin() + HOTBAR, layout.end(), BagSlot{});
	for (size_t i = 0; i < HOTBAR; i++) {
		BagSlot& slot = layout[i];
		if (is_empty(slot) || !pool.has(slot.id)) continue;
		int64_t more = std::min(room_in(slot), pool[slot.id]);
		slot.count += more;
		pool[slot.id] -= more;
	}

	std::vector<std::pair<std::string, std::string>> order;  // key, id
	for (auto& [id, count] : pool) order.push_back({tidy_key(id, items), id});
	std::sort(order.begin(), order.end());
	for (auto& [key, id] : order) give_back(layout, {id, pool[id]});
	return layout;
}

Layout to_save(Layout layout) {
	while (!layout.empty() && is_empty(layout.back())) layout.pop_back();
	return layout;
}

// ---- by hand

BagSlot take(Layout& layout, int index, bool half) {
	if (id_at(layout, index).empty()) return {};
	BagSlot& slot = layout[size_t(index)];
	int64_t  grab = half ? (slot.count + 1) / 2 : slot.count;
	BagSlot  held{slot.id, grab};
	slot = stack(slot.id, slot.count - grab);
	return held;
}

BagSlot place(Layout& layout, int index, const BagSlot& held) {
	if (is_empty(held)) return {};
	if (!inside(layout, index)) return held;
	BagSlot& slot = layout[size_t(index)];
	if (!is_empty(slot) && slot.id != held.id) return std::exchange(slot, held);
	int64_t lies = is_empty(slot) ? 0 : slot.count, put = std::max<int64_t>(0, std::min(MAX_STACK - lies, held.count));
	slot = {held.id, lies + put};
	return stack(held.id, held.count - put);
}

BagSlot place_one(Layout& layout, int index, const BagSlot& held) {
	if (is_empty(held)) return {};
	std::string there = id_at(layout, index);
	if (!there.empty() && there != held.id) return held;
	BagSlot left = place(layout, index, {held.id, 1});
	return stack(held.id, held.count - 1 + left.count);
}

void give_back(Layout& layout, BagSlot held) {
	while (!is_empty(held)) {
		size_t at = space_for(layout, held.id);
		if (held.count > HOARD && is_empty(layout[at])) layout[at] = std::exchange(held, {});
		else held = place(layout, int(at), held);
	}
}

void fill_owner_slots(Layout& layout, const Table<Item>& items) {
	auto food = [&](const std::string& id) { return id == OWNER_FOOD_ID ? INT_MAX : FoodRule::is_food(items[id]) ? FoodRule::power(items[id]) : 0; };
	auto heal = [&](const std::string& id) { return FoodRule::potion_heal(items[id]); };
	auto put  = [&](int from, int to) {
		if (from >= 0 && layout[size_t(from)].id != id_at(layout, to)) std::swap(layout[size_t(from)], layout[size_t(to)]);
	};
	put(best(layout, -1, food), FOOD_INDEX);
	put(best(layout, FOOD_INDEX, heal), POTION_INDEX);
}

}  // namespace ItemSlots
