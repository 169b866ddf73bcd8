// At the merchant's: what he sells, with prices, and what he pays for things from the player's bag.
#include "core/text.h"
#include "rules/game.h"
#include "rules/gear/gear_copies.h"
#include "rules/life/crafting.h"
#include "rules/life/shop.h"
#include "rules/player/player.h"
#include "screens/menu/item_text.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"
#include "screens/widgets/ui_tokens.h"
#include "sound/sfx.h"

#include <algorithm>

namespace {

std::string_view shelf_of(const Item& item) {
	if (item.type == "shield" || item.type == "accessory") return "armor";
	for (std::string_view shelf : {"weapon", "armor", "potion", "material", "seed"})
		if (item.type == shelf) return shelf;
	return "etc";
}

// "  공격+5 ▲3  (Lv.3부터)": the arrow tells how much better it is than what the player wears.
std::string praise(const Player& who, const GameData& data, const Item& item) {
	GearSlot    slot = Equipment::slot_of(item);
	std::string text = item.atk > 0 ? fill("공격+%d", item.atk) : item.def > 0 ? fill("방어+%d [%s]", item.def, Equipment::slot_name(slot)) : Crafting::spec_text(item);
	if (!text.empty()) text.insert(0, "  ");
	if (slot != GearSlot::None) text += " " + Crafting::spec_compare(item, data.items[who.equipment[slot]]);
	return text + (item.req_level > 1 ? fill("  (Lv.%d부터)", item.req_level) : "");
}

std::vector<Page::Row> stock_rows(const Desk& desk, std::string_view shelf) {
	Player&         who  = desk.game.player;
	const GameData& data = desk.game.data;
	std::vector<Page::Row> rows;
	for (const Item* item : Shop::stock(data.items)) {
		if (shelf != "all" && shelf != shelf_of(*item)) continue;
		std::string tip = ItemText::info(desk.game, *item, 1, true);
		rows.push_back({
			.state  = who.wallet.gold < item->price ? Page::Row::Dimmed : Page::Row::Ready,
			.text   = item->name + praise(who, data, *item),
			.value  = fill("%d골드", item->price),
			.item   = item->id,
			.tip    = tip,
			.press  = [&desk, item] {
				auto bought = Shop::buy(desk.game.player, *item);
				desk.toast(item->name + (bought ? " 구매!" : " 실패: " + bought.reason));
			},
			.beside = {{.text = "자세히", .tip = tip}},
		});
	}
	if (rows.empty()) rows.push_back(Rows::note("이 칸에는 파는 게 없네."));
	else if (shelf == "all" || shelf == "weapon" || shelf == "armor") rows.push_back(Rows::note("더 센 것은 대장장이가 만들어 준다. 재료가 없으면 골드만으로도 된다."));
	return rows;
}

// ---- selling

void sell(const Desk& desk, const Item& item, int64_t count) {
	auto sold = Shop::sell(desk.game.player, item, count);
	if (!sold) return desk.toast(sold.reason);
	desk.memory.sales.push_back({item.id, count, sold.gold, sold.copies});
	desk.sfx.play("coin");
	desk.toast(fill("«%s» %d개를 팔아서 %d골드!", item.name, count, sold.gold));
}

// Asks before selling something that is being collected for a quest, or an egg out of which a pet would hatch.
void offer(const Desk& desk, const Item& item, int64_t count) {
	const ActiveQuest& quest = desk.game.player.active_quest;
	const std::string  why   = quest.type == "collect" && quest.target == item.id ? fill("«%s» 때문에 모으던 거야.", quest.title)
	                           : !item.pet.empty() ? "가방에서 쓰면 펫이 깨어나는 귀한 알이야." : "";
	if (why.empty()) return sell(desk, item, count);
	desk.windows.confirm(fill("%s 그래도 %s %d개를 팔까?", why, item.name, count), "팔기", [&desk, &item, count] {
		sell(desk, item, count);
		desk.windows.open(shop_window(desk));
	});
}

void buy_back(const Desk& desk) {
	if (desk.memory.sales.empty()) return;  // another character has been loaded meanwhile
	const Shop::Sale& sale = desk.memory.sales.back();
	std::string name = desk.game.data.items.name_of(sale.item);
	if (auto done = Shop::buy_back(desk.game.player, sale); !done) return desk.toast(done.reason);
	desk.memory.sales.pop_back();
	desk.toast(fill("«%s»를 도로 가져왔다.", name));
}

std::vector<const Item*> sellable(const Player& who, const Table<Item>& items) {
	std::vector<const Item*> goods;
	for (auto& [id, count] : who.inventory) {
		const Item* item = items.find(id);
		if (item && item->price > 0 && GearCopies::slot_wearing(who.equipment, id) == GearSlot::None) goods.push_back(item);
	}
	std::stable_sort(goods.begin(), goods.end(), [](auto* a, auto* b) { return Shop::sell_price(*a) > Shop::sell_price(*b); });
	return goods;
}

std::vector<Page::Row> sell_rows(const Desk& desk) {
	const Player& who  = desk.game.player;
	std::vector<Page::Row> rows;
	if (desk.memory.sales.empty()) {  // the row stays even when it is empty: else the rows below would move up, under a finger that is still selling
		rows.push_back(Rows::note("[되사기] 잘못 판 물건은 여기서 도로 가져온다."));
	} else {
		const Shop::Sale& last = desk.memory.sales.back();
		const std::string name = desk.game.data.items.name_of(last.item);
		rows.push_back({.text = fill("[되사기] 방금 판 «%s»를 도로 가져온다 (%d골드)", name, last.gold), .item = last.item,
		                .press = [&desk] { buy_back(desk); }, .colour = Tok::GOOD});
	}
	auto goods = sellable(who, desk.game.data.items);
	for (const Item* item : goods) {
		int64_t count = who.count_of(item->id);
		Page::Row row{.text = fill("%s ×%d", item->name, count), .value = fill("한 개 %d골드에 팔기", Shop::sell_price(*item)), .item = item->id,
		              .tip = ItemText::info(desk.game, *item), .press = [&desk, item] { offer(desk, *item, 1); }};
		if (count > 1) row.beside.push_back({.text = fill("전부(%d)", count), .press = [&desk, item, count] { offer(desk, *item, count); }});
		rows.push_back(std::move(row));
	}
	rows.push_back({.state = Page::Row::Note,
	                .text  = goods.empty() ? "팔 게 없네. 사냥해서 뭔가 주워 오면 여기서 돈으로 바꿔 줄게."
	                                       : fill("파는 값은 사는 값의 %d%%야. 장착 중인 건 목록에 안 나와.", Shop::SELL_PERCENT)});
	return rows;
}

}  // namespace

Page shop_window(const Desk& desk) {
	return {
		.title = "상점",
		.purse = true,
		.tabs  = {{"all", "전체"}, {"weapon", "무기"}, {"armor", "방어구"}, {"potion", "물약"}, {"material", "재료"}, {"seed", "씨앗"}, {"etc", "그 밖에"}, {"sell", "팔기"}},
		.rows  = [&desk](const Page::Asked& asked) { return asked.tab == "sell" ? sell_rows(desk) : stock_rows(desk, asked.tab); },
	};
}
