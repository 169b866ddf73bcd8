#include "screens/menu/satchel.h"

#include "core/text.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/gear/durability.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/travel/warp.h"
#include "screens/menu/item_text.h"
#include "screens/menu/wishes.h"

#include <algorithm>

namespace {

constexpr Colour EMPTY{0.14, 0.15, 0.18}, EMPTY_QUICK{0.12, 0.13, 0.16}, EMPTY_FOOD{0.15, 0.2, 0.14}, EMPTY_POTION{0.13, 0.19, 0.24};

bool same(const ItemSlots::Layout& cells, const ItemSlots::Layout& saved) {
	auto is = [](auto& a, auto& b) { return a.id == b.id && a.count == b.count; };
	return saved.size() <= cells.size() && std::equal(saved.begin(), saved.end(), cells.begin(), is) &&
	       std::all_of(cells.begin() + std::ssize(saved), cells.end(), ItemSlots::is_empty);
}

}  // namespace

void Satchel::look() {
	const Player& who = _links.game.player;
	if (!_cells.empty() && who.inventory == _seen && same(_cells, who.state.bag_slots)) return;
	_held.count = std::min(_held.count, who.inventory.count(_held.id));
	if (ItemSlots::is_empty(_held)) _held = {};
	_cells = ItemSlots::normalize(who.state.bag_slots, who.inventory, _held);
	if (who.is_owner()) ItemSlots::fill_owner_slots(_cells, _links.game.data.items);
	_seen = who.inventory;
	keep();
}

void Satchel::keep() { _links.game.player.state.bag_slots = ItemSlots::to_save(_cells); }

void Satchel::press(int index, ItemGrid::Press press) {
	look();
	chosen = index;
	bool split = press == ItemGrid::Split;
	if (ItemSlots::is_empty(_held)) _held = ItemSlots::take(_cells, index, split);
	else _held = split ? ItemSlots::place_one(_cells, index, _held) : ItemSlots::place(_cells, index, _held);
	keep();
}

void Satchel::put_down() {
	look();
	if (ItemSlots::is_empty(_held)) return;
	ItemSlots::give_back(_cells, std::exchange(_held, {}));
	keep();
}

void Satchel::tidy() {
	put_down();
	_cells = ItemSlots::tidy(_cells, _links.game.data.items);
	chosen = -1;
	keep();
	_links.toast("가방을 정리했다! 같은 물건은 한 칸에 모았어.");
}

void Satchel::wear(GearSlot slot) {
	Player&     who  = _links.game.player;
	std::string item = _held.id;
	put_down();
	EquipResult done = item.empty() ? who.unequip_slot(slot) : who.equip_item(item);
	if (done) chosen = -1;
	_links.toast(done ? fill(item.empty() ? "%s 벗었다." : "%s 입었다!", _links.game.data.items.name_of(done.item)) : done.reason);
	look();
}

// ---- using

std::string Satchel::target() const { return ItemSlots::is_empty(_held) ? ItemSlots::id_at(_cells, chosen) : _held.id; }

void Satchel::use() {
	look();
	std::string id = target();
	if (id.empty()) return _links.toast(_links.game.platform.hint("먼저 칸에 마우스를 올려서 무엇을 쓸지 고르자.", "먼저 쓸 물건을 한 번 탭해서 집자.", "먼저 쓸 물건을 고르자."));
	put_down();
	const std::string& blocked = _links.surroundings.no_warp;
	if (_links.game.data.items[id].effect == "return_town" && !blocked.empty()) return _links.toast(fill("지금은 못 써 — %s", blocked));
	ItemUse used = _links.game.player.use_item(id);
	if (used && used.kind == ItemUse::Equip) chosen = -1;  // what was worn before may lie there now: a second tap would put it on again
	look();
	if (used) tell_use(used);
	else _links.toast(used.reason);
}

void Satchel::tell_use(const ItemUse& used) {
	std::string text = fill("%s 사용!", used.name);
	switch (used.kind) {
	case ItemUse::Heal:
		if (used.healed > 0) text += fill(" HP +%d", used.healed);
		if (!used.buff_name.empty()) text += fill("  [%s] 걸렸다!", used.buff_name);
		if (used.raw_fish) text += "  날로 먹었더니 배탈이 났다…";
		break;
	case ItemUse::Pet:
		text = used.again ? fill("%s가 반가워한다! 경험치를 얻어 Lv.%d가 됐다.", used.pet, used.level)
		                  : fill("알이 깨졌다! %s가 태어났어. (%s)", used.pet, _links.game.platform.hint("F3로 보기", "[더보기]▸[펫]"));
		break;
	case ItemUse::Mount: return _links.wishes.mount_requested();
	case ItemUse::Cure: text += " 배 아픈 게 싹 나았다."; break;
	case ItemUse::Mana: text += " 스킬을 바로 쓸 수 있다."; break;
	case ItemUse::Effect:
		if (used.effect != "return_town") break;
		_links.toast(text + " 마을로 돌아간다.");
		return _links.wishes.warp_requested(Warp::VILLAGE_ID);
	default: text = fill("%s 장착!", used.name);
	}
	_links.toast(text);
}

// ---- as cells

ItemCell Satchel::cell_of(const BagSlot& slot) const {
	if (ItemSlots::is_empty(slot)) return {.colour = EMPTY};
	const GameData& data = _links.game.data;
	return ItemText::cell(_links, data.items.or_placeholder(slot.id), slot.count);
}

// When the place for food or potions is empty, it shows in pale what its key will take out of the bag instead.
void Satchel::show_choice(ItemCell& cell, const std::string& id) const {
	if (id.empty()) return;
	const ItemCell taken = cell_of({id, _links.game.player.count_of(id)});
	cell.icon  = taken.icon;
	cell.count = taken.count;
	cell.dim   = true;
}

std::vector<ItemCell> Satchel::quick_cells() const {
	std::vector<ItemCell> cells;
	auto hint = [&](const char* keys, const char* fingers, const char* pad) { return _links.game.platform.hint(keys, fingers, pad); };
	for (int i = 0; i < ItemSlots::HOTBAR; i++) {
		bool     food = i == ItemSlots::FOOD_INDEX, potion = i == ItemSlots::POTION_INDEX, empty = ItemSlots::id_at(_cells, i).empty();
		ItemCell cell = empty ? ItemCell{} : cell_of(_cells[size_t(i)]);
		cell.tag      = food ? hint("2 먹기", "먹기", "먹기") : potion ? hint("3 마시기", "마시기", "마시기") : std::to_string(i + 1);
		if (empty) {
			cell.colour = food ? EMPTY_FOOD : potion ? EMPTY_POTION : EMPTY_QUICK;
			const Player& who = _links.game.player;
			if (food || potion) show_choice(cell, food ? who.best_food(std::max<int64_t>(0, who.hp_max - who.hp)) : who.best_potion_id());
			cell.tip    = food     ? hint("음식 칸 — 여기에 음식을 넣고 2번을 누르면 먹는다.", "음식 칸 — 여기에 음식을 넣고 [먹기]를 누르면 먹는다.", "음식 칸 — 먹을 것을 넣어 두는 칸이다.")
			              : potion ? hint("물약 칸 — 여기에 물약을 넣고 3번을 누르면 마신다.", "물약 칸 — 여기에 물약을 넣고 [마시기]를 누르면 마신다.", "물약 칸 — 마실 것을 넣어 두는 칸이다.") : "빈 칸";
		} else if (food || potion) {
			cell.tip += food ? hint("\n(2번 키로 먹는 칸)", "\n([먹기]로 먹는 칸)", "") : hint("\n(3번 키로 마시는 칸)", "\n([마시기]로 마시는 칸)", "");
		}
		cells.push_back(std::move(cell));
	}
	return cells;
}

std::vector<ItemCell> Satchel::bag_cells() const {
	std::vector<ItemCell> cells;
	for (size_t i = ItemSlots::HOTBAR; i < _cells.size(); i++) cells.push_back(cell_of(_cells[i]));
	return cells;
}

std::vector<ItemCell> Satchel::worn_cells() const {
	const Player& who = _links.game.player;
	std::vector<ItemCell> cells;
	for (GearSlot slot : ALL_SLOTS) {
		const std::string& id   = who.equipment[slot];
		std::string        name = Equipment::slot_name(slot);
		ItemCell cell{.tag = name, .tip = fill("[%s] (비었다)", name), .colour = EMPTY};
		if (!id.empty()) {
			const Item item = _links.game.data.items.or_placeholder(id);
			auto       left = who.dur_in_slot(slot);
			cell            = ItemText::cell(_links, item, 1);
			cell.tip        = fill("[%s] %s", name, cell.tip);
			cell.tag        = name;
			cell.mark       = true;
			if (left && left->left <= 0) {
				cell.name   = ItemText::short_name(item.name + "(부서짐)");
				cell.colour = Durability::color(left->left, left->max);
			}
		}
		cells.push_back(std::move(cell));
	}
	cells.push_back(ItemText::pet_cell(_links));
	return cells;
}
