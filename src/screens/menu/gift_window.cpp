// Giving a thing away: to whom, or, when a friend was chosen first, which thing and how many.
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/social/gifts.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

#include <set>

namespace {

using Before = std::function<Page(const Desk&)>;

Page amount_window(const Desk& desk, const std::string& item, int to, const std::string& name, const Before& before) {
	return {.title = "선물 몇 개?", .rows = [&desk, item, to, name, before](const Page::Asked&) {
		const int64_t most = std::min(Gifts::MOST, Gifts::spare(desk.game.player, item));
		Rows::List rows{Rows::heading(fill("%s에게 %s 몇 개를 줄까?", name, desk.game.data.items.name_of(item)))};
		for (int64_t count : std::set<int64_t>{1, 3, 10, most / 2, most}) {
			if (count < 1 || count > most) continue;
			rows.push_back({.text = fill(count == most && most > 1 ? "%d개 — 전부" : "%d개", count), .item = item, .press = [&desk, item, to, count] {
				desk.windows.close();
				desk.wishes.gift_requested(to, item, count);
			}});
		}
		if (most < 1) rows.push_back(Rows::note("강화했거나 쓰던 건 줄 수 없어."));
		rows.push_back(Rows::back(desk, before));
		return rows;
	}};
}

}  // namespace

Page gift_window(const Desk& desk, const std::string& item) {
	return {.title = "선물하기", .rows = [&desk, item](const Page::Asked&) {
		Rows::List rows{Rows::heading(fill("%s — 누구에게 줄까?", desk.game.data.items.name_of(item)))};
		for (auto& one : desk.surroundings.friends)
			rows.push_back({.text = one.name, .value = fill("%dm", one.away), .press = [&desk, item, id = one.id, name = one.name] {
				desk.windows.open(amount_window(desk, item, id, name, [item](const Desk& desk) { return gift_window(desk, item); }));
			}});
		if (desk.surroundings.friends.empty()) rows.push_back(Rows::note("지금 같이 하는 친구가 없어.", Tok::INK_SUB));
		rows.push_back(Rows::back(desk, bag_window));
		return rows;
	}};
}

Page present_window(const Desk& desk, int to) {
	std::string name = "친구";
	for (auto& one : desk.surroundings.friends)
		if (one.id == to) name = one.name;
	return {.title = "선물하기", .rows = [&desk, to, name](const Page::Asked&) {
		Rows::List rows{Rows::heading(fill("%s에게 무엇을 줄까?", name))};
		for (auto& [item, count] : desk.game.player.inventory) {
			const int64_t spare = Gifts::spare(desk.game.player, item);
			if (spare > 0) rows.push_back({.text = desk.game.data.items.name_of(item), .value = fill("%d개", spare), .item = item, .press = [&desk, item = std::string(item), to, name] {
				desk.windows.open(amount_window(desk, item, to, name, [to](const Desk& desk) { return present_window(desk, to); }));
			}});
		}
		if (rows.size() == 1) rows.push_back(Rows::note("줄 만한 물건이 없어. 강화했거나 쓰던 건 줄 수 없어.", Tok::INK_SUB));
		rows.push_back(Rows::back(desk, company_window));
		return rows;
	}};
}
