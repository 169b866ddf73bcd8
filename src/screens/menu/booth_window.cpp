// The player's own stall on market day: what lies on it, and what could be put there.
#include "core/text.h"
#include "rules/game.h"
#include "rules/life/market.h"
#include "rules/player/player.h"
#include "screens/menu/windows.h"

#include <algorithm>

static std::vector<Page::Row> booth_rows(const Desk& desk) {
	Player&     who   = desk.game.player;
	const auto& items = desk.game.data.items;
	std::vector<Page::Row> rows;
	for (auto& [id, count] : Market::goods(who.state))
		rows.push_back({.text = fill("[좌판] %s x%d — 내리기", items.name_of(id), count), .value = fill("%d골드", Market::price_of(items[id])), .item = id,
		                .press = [&who, id = id] { Market::unstock(who, id); }});
	if (rows.empty()) rows.push_back({.state = Page::Row::Note, .text = "좌판이 비었다. 아래에서 물건을 올리자."});

	rows.push_back({.state = Page::Row::Note, .text = "── 가방 ──"});
	Texts carried;
	for (auto& row : who.inventory) carried.push_back(row.first);
	std::sort(carried.begin(), carried.end());
	for (const std::string& id : carried)
		rows.push_back({.text = fill("%s x%d (%d골드) — 올리기", items.name_of(id), who.count_of(id), items[id].price), .item = id, .press = [&desk, id] {
			if (Result done = Market::stock(desk.game.player, id); !done) desk.toast(done.reason);
		}});
	return rows;
}

Page booth_window(const Desk& desk) {
	return {.title = "내 좌판", .purse = true, .rows = [&desk](const Page::Asked&) { return booth_rows(desk); }};
}
