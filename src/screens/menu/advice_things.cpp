// Advice about things: a search for them, how to get one, and what is missing to make it.
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/life/crafting.h"
#include "rules/life/roulette.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "screens/menu/advice_pages.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"

#include <algorithm>

namespace {

using Rows::List, Rows::note, Rows::heading;

constexpr Page::Tab ITEM_TABS[] = {{"weapon", "무기"}, {"armor", "방어구"}, {"shield", "방패"}, {"accessory", "장신구"}, {"potion", "물약"}, {"food", "음식"},
                                   {"material", "재료"}, {"seed", "씨앗"}, {"fish", "물고기"}, {"tool", "도구"}, {"egg", "알"}};

std::string type_name(const std::string& type) {
	for (auto& tab : ITEM_TABS)
		if (tab.key == type) return std::string(tab.label);
	return type;
}

std::string summary(const Item& item) {
	std::vector<std::string> parts;
	if (item.req_level > 0) parts.push_back(fill("Lv.%d", item.req_level));
	if (item.atk > 0) parts.push_back(fill("공격 %d", item.atk));
	if (item.def > 0) parts.push_back(fill("방어 %d", item.def));
	if (item.heal > 0) parts.push_back(fill("회복 %d", item.heal));
	parts.push_back(fill("%d골드", item.price));
	return join(parts, " · ");
}

void add_making(const Desk& desk, const Recipe& recipe, const std::string& text, List& rows) {
	const GameData& data = desk.game.data;
	const Player&   who  = desk.game.player;
	auto            less = Advice::craft_shortfall(who, recipe);
	rows.push_back(note("├ 만드는 법  " + text));
	for (auto& [id, need] : recipe.materials) {
		int64_t missing = less.missing.get(id, 0);
		const Item* material = data.items.find(id);
		rows.push_back(note(fill("    %s x%d  (가방에 %d개%s)", material ? material->name : "자료 없음: " + id, need, who.count_of(id), missing > 0 ? fill(" — %d개 모자람", missing) : "")));
		if (missing <= 0) continue;
		auto ways = Advice::item_sources(id, data, AdvicePages::gifts());
		if (ways.empty()) rows.push_back(note(fill("        └ 얻는 길을 못 찾았다 (자료 없음: %s)", id), Tok::INK_SUB));
		for (size_t i = 0; i < std::min<size_t>(2, ways.size()); i++) rows.push_back(note(fill("        └ %s — %s", ways[i].kind, ways[i].text), Tok::INK_SUB));
	}
	if (less.gold > 0) rows.push_back(note(fill("    돈이 %d골드 모자라다", less.gold)));
	if (less.levels > 0) rows.push_back(note(fill("    레벨이 %d 모자라다", less.levels)));
	if (less.can()) rows.push_back(note("    ● 지금 만들 수 있다!", Tok::GOOD));
}

List item_rows(const Desk& desk, const Item& item) {
	const GameData& data = desk.game.data;
	std::vector<std::string> spec{fill("%s · 등급%d", type_name(item.type), item.grade)};
	if (GearSlot slot = Equipment::slot_of(item); slot != GearSlot::None) spec.push_back(AdvicePages::slot_name(slot) + " 칸");
	if (item.atk > 0) spec.push_back(fill("공격 +%d", item.atk));
	if (item.def > 0) spec.push_back(fill("방어 +%d", item.def));
	if (item.heal > 0) spec.push_back(fill("회복 %d", item.heal));
	if (item.req_level > 0) spec.push_back(fill("필요 레벨 %d", item.req_level));
	spec.push_back(fill("값 %d골드", item.price));

	List rows{{.state = Page::Row::Note, .text = "├ 스펙  " + join(spec, " · "), .item = item.id}};
	if (!item.desc.empty()) rows.push_back(note("    " + item.desc));
	rows.push_back(note(fill("    가방에 %d개 있다", desk.game.player.count_of(item.id))));
	auto ways = Advice::item_sources(item.id, data, AdvicePages::gifts());
	bool made = false;
	for (auto& way : ways)
		if (way.recipe) add_making(desk, *way.recipe, way.text, rows), made = true;
	if (!made) rows.push_back(note("├ 만드는 법  만들 수 없는 물건이다"));
	rows.push_back(note("├ 얻는 법"));
	if (ways.empty()) rows.push_back(note(fill("    얻는 길이 하나도 없다. (자료 구멍: %s)", item.id)));
	for (auto& way : ways) rows.push_back(note(fill("    %s — %s", way.kind, way.text)));
	auto uses = Advice::used_in(item.id, data.recipes);
	if (!uses.empty()) rows.push_back(note("└ 이걸로 만들 수 있는 것"));
	for (const Recipe* recipe : uses) {
		auto row = Rows::to(desk, fill("%s (Lv.%d)", data.items.name_of(recipe->result), recipe->req_level), [id = recipe->result](const Desk& desk) { return AdvicePages::item(desk, id); });
		row.item = recipe->result;
		rows.push_back(std::move(row));
	}
	return rows;
}

}  // namespace

std::string AdvicePages::slot_name(GearSlot slot) {
	constexpr const char* NAMES[] = {"무기", "머리", "몸", "장갑", "신발", "보조손", "장신구", ""};
	return NAMES[size_t(slot)];
}

Advice::Gifts AdvicePages::gifts() {
	Advice::Gifts all{.tutorial = Tutorial::REWARD_ITEM};
	for (auto& slot : Roulette::slots())
		if (*slot.item) all.roulette.push_back({slot.item, slot.count});
	return all;
}

Page AdvicePages::items(const Desk& desk) {
	return {
		.title = "아이템 찾기",
		.tabs  = {std::begin(ITEM_TABS), std::end(ITEM_TABS)},
		.field = "찾기 — 이름을 쳐 봐",
		.typed = desk.memory.item_search,
		.rows  = [&desk](const Page::Asked& asked) {
			desk.memory.item_search = asked.text;
			const Player& who = desk.game.player;
			bool&         fit = desk.memory.only_my_level;
			std::vector<const Item*> found;
			for (auto& item : desk.game.data.items)
				if (item.type == asked.tab && (Rows::hit(item.name, asked.text) || Rows::hit(item.id, asked.text)) && (!fit || item.req_level <= who.level())) found.push_back(&item);
			std::stable_sort(found.begin(), found.end(), [](auto* a, auto* b) { return std::pair(a->req_level, a->price) < std::pair(b->req_level, b->price); });

			List rows{{.text = fill("[%s] 내 레벨에 맞는 것만 보기", fit ? "O" : " "), .press = [&fit] { fit = !fit; }}};
			rows.push_back(note(fill("%d개 찾았다.", found.size())));
			if (found.empty()) rows.push_back(note("없다. 다른 종류를 눌러 보거나 찾기 칸을 비워 보자."));
			for (const Item* item : found) {
				int64_t count = who.count_of(item->id);
				auto    row   = Rows::to(desk, fill("%s   %s%s", item->name, summary(*item), count > 0 ? fill("   (가방에 %d개)", count) : ""), [id = item->id](const Desk& desk) { return AdvicePages::item(desk, id); });
				row.item      = item->id;
				rows.push_back(std::move(row));
			}
			rows.push_back(Rows::back(desk, convenience_window));
			return rows;
		},
	};
}

Page AdvicePages::item(const Desk& desk, const std::string& id) {
	const Item* item = desk.game.data.items.find(id);
	return {.title = item ? item->name : "아이템", .rows = [&desk, item, id](const Page::Asked&) {
		List rows = item ? item_rows(desk, *item) : List{note("자료 없음: " + id)};
		rows.push_back(Rows::to(desk, "← 아이템 찾기로", AdvicePages::items));
		rows.push_back(Rows::to(desk, "← 메뉴로", convenience_window));
		return rows;
	}};
}

Page AdvicePages::making(const Desk& desk) {
	return {.title = "만들기", .rows = [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		bool&           only = desk.memory.only_makeable;
		List rows{{.text = fill("[%s] 지금 만들 수 있는 것만 보기", only ? "O" : " "), .press = [&only] { only = !only; }}};
		for (std::string_view station : {"smith", "tanner", "alchemist"}) {
			std::vector<std::pair<const Recipe*, Advice::Shortfall>> recipes;
			for (auto& recipe : data.recipes) {
				if (recipe.station != station) continue;
				auto less = Advice::craft_shortfall(who, recipe);
				if (!only || less.can()) recipes.push_back({&recipe, less});
			}
			std::stable_sort(recipes.begin(), recipes.end(), [](auto& a, auto& b) { return a.first->req_level < b.first->req_level; });
			rows.push_back(heading(fill("[%s]  %d개", Crafting::station_name(station), recipes.size())));
			if (recipes.empty()) rows.push_back(note("  여기서 지금 만들 수 있는 게 없다."));
			for (auto& [recipe, less] : recipes) {
				size_t      all  = recipe->materials.size();
				std::string tail = less.can() ? "● 만들 수 있다" : less.levels > 0 ? fill("Lv.%d부터", recipe->req_level)
				                   : fill("재료 %d/%d · 돈 %d/%d", all - less.missing.size(), all, std::min(who.wallet.gold, recipe->gold), recipe->gold);
				auto row = Rows::to(desk, fill("%s (Lv.%d)   %s", data.items.name_of(recipe->result), recipe->req_level, tail), [id = recipe->result](const Desk& desk) { return AdvicePages::item(desk, id); });
				row.item = recipe->result;
				rows.push_back(std::move(row));
			}
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}
