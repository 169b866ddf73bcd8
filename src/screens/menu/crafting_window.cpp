// At a workshop: everything that can be made, from materials or for gold alone.
#include "core/text.h"
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/life/crafting.h"
#include "rules/player/player.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"
#include "screens/widgets/ui_tokens.h"
#include "sound/sfx.h"

#include <algorithm>

namespace {

// The content may have changed since the list was made.
const Recipe* still_there(const Desk& desk, const std::string& id) {
	const Recipe* recipe = desk.game.data.recipes.find(id);
	if (!recipe) desk.toast("그런 만들기법이 없어졌네.");
	return recipe;
}

void make(const Desk& desk, const std::string& id, const std::string& name) {
	const Recipe* recipe = still_there(desk, id);
	if (!recipe) return;
	Game& game = desk.game;
	auto  made = Crafting::craft(game.player, *recipe);
	if (!made) return desk.toast(fill("아직 못 만들어 — %s", made.reason));
	desk.sfx.play("coin");
	desk.toast(fill("%s 완성!", name));
	game.player.bump("crafts");
}

void buy(const Desk& desk, const std::string& id, const std::string& name) {
	const Recipe* recipe = still_there(desk, id);
	if (!recipe) return;
	Game&   game  = desk.game;
	int64_t price = Crafting::buy_price(*recipe, game.data.items);
	auto    done  = Crafting::buy_with_gold(game.player, *recipe, game.data.items);
	if (!done) return desk.toast(fill("못 사 — %s", done.reason));
	desk.sfx.play("coin");
	desk.toast(fill("%s 샀다! (%d골드)", name, price));
}

// "  [공격 +5 ▲3]"
std::string spec_of(const Player& who, const GameData& data, const Item& item) {
	std::string spec = Crafting::spec_text(item), better;
	if (GearSlot slot = Equipment::slot_of(item); slot != GearSlot::None) better = Crafting::spec_compare(item, data.items[who.equipment[slot]]);
	return spec.empty() ? "" : fill("  [%s%s]", spec, better.empty() ? "" : " " + better);
}

Page::Row row_of(const Desk& desk, const Crafting::Row& entry) {
	const GameData& data   = desk.game.data;
	const Player&   who    = desk.game.player;
	const Recipe&   recipe = *entry.recipe;
	std::string     spec   = spec_of(who, data, data.items[recipe.result]), materials = entry.material_text();
	int64_t         price  = Crafting::buy_price(recipe, data.items);
	Result          buys   = Crafting::buy_check(who, recipe, data.items);
	return {
		.state  = entry.ok ? Page::Row::Ready : Page::Row::Dimmed,
		.text   = fill("%s %s%s  —  %s", entry.ok ? "○" : "×", entry.name, spec, materials),
		.item   = recipe.result,
		.tip    = fill("%s%s\n%s\n%s", entry.name, spec, materials, entry.ok ? "바로 만들 수 있다!" : entry.reason),
		.press  = [&desk, id = recipe.id, name = entry.name] { make(desk, id, name); },
		.beside = {{
			.state = buys ? Page::Row::Ready : Page::Row::Dimmed,
			.text  = fill("%d골드로 사기", price),
			.tip   = buys ? fill("재료 없이 바로 산다 — 재료값 + 삯을 합쳐 %d골드.\n재료를 직접 모아 만들면 삯 %d골드만 내면 된다.", price, recipe.gold) : buys.reason,
			.press = [&desk, id = recipe.id, name = entry.name] { buy(desk, id, name); },
		}},
	};
}

std::string craft_of(std::string_view station) { return station == "alchemist" ? "potion" : station == "tanner" ? "armor" : "weapon"; }

}  // namespace

// Everything can be made at each workshop. The list first shows what belongs to this one, until the player chooses
// something else.
Page crafting_window(const Desk& desk, std::string_view station, const std::string& who) {
	std::string title = trim(who);
	if (title.empty()) title = station == "smith" ? "대장장이" : Crafting::station_name(station);
	std::vector<Page::Tab> tabs;
	for (auto& tab : Crafting::TABS) tabs.push_back({tab.key, tab.label});
	const std::string last = desk.memory.craft_tabs[std::string(station)];
	return {
		.title = title,
		.icon  = "craft",
		.purse = true,
		.tabs  = tabs,
		.tab   = last.empty() ? craft_of(station) : last,
		.field = "찾기 — 만들고 싶은 것 이름 (예: 검, 물약)",
		.rows  = [&desk, station = std::string(station)](const Page::Asked& asked) {
			desk.memory.craft_tabs[station] = asked.tab;
			auto entries = Crafting::list(desk.game.player, desk.game.data, asked.tab, asked.text);
			auto ready   = std::count_if(entries.begin(), entries.end(), [](auto& entry) { return entry.ok; });
			std::vector<Page::Row> rows{{.state = Page::Row::Note, .text = fill("지금 만들 수 있는 것 %d개 / 여기 보이는 것 %d개  (회색은 아직 못 만드는 것)", ready, entries.size())}};
			if (entries.empty()) rows.push_back({.state = Page::Row::Note, .text = "그런 이름은 없네. 다른 말로 찾아보자."});
			for (auto& entry : entries) rows.push_back(row_of(desk, entry));
			return rows;
		},
	};
}
