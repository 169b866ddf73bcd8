// Advice about places: whom to ask, where to hunt, who has a quest.
#include "rules/content/balance.h"
#include "rules/game.h"
#include "rules/land/village_buildings.h"
#include "rules/player/player.h"
#include "rules/travel/map_data.h"
#include "screens/menu/advice_pages.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"

#include <algorithm>

namespace {

using Rows::List, Rows::note, Rows::heading;

void lead_to(const Desk& desk, const Npc& npc) {
	constexpr double FACE_TO_FACE = 4;  // m
	auto*      house = VillageBuildings::of_npc(npc.id);
	const Vec3 at    = house ? house->to_world(house->npc_spot) : npc.pos;
	desk.windows.close();
	guide_to(desk, {.id = npc.id, .name = npc.name, .at = {at.x, at.z}, .near = FACE_TO_FACE});
}

void lead_to(const Desk& desk, const Zone& zone) {
	desk.windows.close();
	guide_to(desk, {zone.id, zone.name, {zone.origin.x, zone.origin.z}});
}

std::string level_text(int low, int high) {
	std::string text = MapData::level_text(low, high);
	return text.empty() ? "레벨 모름" : text;
}

List zone_rows(const Desk& desk, const Zone& zone) {
	const GameData& data = desk.game.data;
	int level = desk.game.player.level(), low = 0, high = 0;
	std::vector<const Monster*> monsters;
	for (auto& monster : data.monsters)
		if (monster.zone == zone.id) monsters.push_back(&monster);
	std::stable_sort(monsters.begin(), monsters.end(), [](auto* a, auto* b) { return a->level < b->level; });
	if (!monsters.empty()) low = monsters.front()->level, high = monsters.back()->level;

	List rows{heading(fill("%s   마을에서 %s   (x=%d, z=%d)   내 레벨엔 %s", level_text(low, high), AdvicePages::away(zone.origin), zone.origin.x, zone.origin.z, Advice::danger_of(level, low, high)))};
	if (!zone.dungeon.empty()) rows.push_back(note("※ 여기는 던전이다 — 들어가는 조건(레벨·열쇠)이 따로 있다."));
	rows.push_back({.text = "[여기로 길 안내]", .press = [&desk, &zone] { lead_to(desk, zone); }});
	rows.push_back(Rows::to(desk, "[지도에서 보기]", [&zone](const Desk& desk) { return map_window(desk, zone.id); }));
	if (monsters.empty()) rows.push_back(note("여기는 아직 준비 중이다 — 몹이 하나도 없다."));
	Texts drops;
	for (auto* monster : monsters) {
		rows.push_back({.state = Page::Row::Note, .text = fill("Lv.%-3d %s   체력 %d · 공격 %d · 돈 %d~%d%s", monster->level, monster->name, Balance::mob_hp(*monster), monster->atk, monster->gold.low, monster->gold.high, monster->boss ? "   ★보스" : ""), .monster = monster->id});
		for (auto& drop : monster->drops) add_once(drops, data.items.name_of(drop.item));
	}
	if (!drops.empty()) rows.push_back(note("[여기서 나오는 물건]  " + join(drops, " · ")));
	return rows;
}

Page zone_page(const Desk& desk, const Zone& zone) {
	return {.title = zone.name, .rows = [&desk, &zone](const Page::Asked&) {
		List rows = zone_rows(desk, zone);
		rows.push_back(Rows::back(desk, AdvicePages::zones));
		return rows;
	}};
}

}  // namespace

std::string AdvicePages::away(const Vec3& at) { return MapData::distance_text(std::hypot(at.x, at.z)) + " " + MapData::compass({at.x, at.z}); }

Page AdvicePages::village(const Desk& desk) {
	return {.title = "마을 사람들", .rows = [&desk](const Page::Asked&) {
		List trades, others;
		for (auto& npc : desk.game.data.npcs) {
			std::vector<std::string> offers;
			for (auto& service : npc.services) offers.push_back(service_label(service));
			(npc.services == std::vector<std::string>{"quest"} ? others : trades).push_back({
				.text = fill("%s — %s", npc.name, join(offers, " · ")), .value = "길 안내", .press = [&desk, &npc] { lead_to(desk, npc); }});
		}
		trades.insert(trades.end(), others.begin(), others.end());
		trades.push_back(Rows::back(desk, convenience_window));
		return trades;
	}};
}

Page AdvicePages::zones(const Desk& desk) {
	return {.title = "사냥터", .rows = [&desk](const Page::Asked&) {
		int  level = desk.game.player.level();
		List rows;
		for (auto& ground : Advice::best_zones(level, desk.game.data, 99)) {
			const Zone& zone = *ground.zone;
			rows.push_back({
				.text   = fill("%s%s   %s   %s   몹 %d종   [%s]%s", rows.empty() ? "[추천] " : "", zone.name, level_text(ground.low, ground.high), AdvicePages::away(zone.origin), ground.total,
				               Advice::danger_of(level, ground.low, ground.high), zone.dungeon.empty() ? "" : "   ※던전 — 들어가는 조건이 있다"),
				.press  = [&desk, &zone] { desk.windows.open(zone_page(desk, zone)); },
				.beside = {{.text = "안내", .press = [&desk, &zone] { lead_to(desk, zone); }}},
			});
		}
		if (rows.empty()) rows.push_back(note("갈 만한 곳이 없다. (자료 없음: zones.json / monsters.json)"));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}

Page AdvicePages::quests(const Desk& desk) {
	return {.title = "할 일 (퀘스트)", .rows = [&desk](const Page::Asked&) {
		const GameData&    data  = desk.game.data;
		const Player&      who   = desk.game.player;
		const ActiveQuest& quest = who.active_quest;
		auto open = Advice::open_quests(who.level(), data.quests, who.state.completed_quests, quest.id);
		List rows;
		if (!quest.empty()) rows.push_back(heading(fill("[지금 하는 중]  %s", quest.title.empty() ? quest.id : quest.title)));
		rows.push_back(heading(fill("지금 받을 수 있는 것 %d개 · 이미 깬 것 %d개", open.size(), who.state.completed_quests.size())));
		if (open.empty()) rows.push_back(note("지금은 없다. 레벨을 더 올리면 새 부탁이 생긴다."));
		for (const Quest* one : open) {
			std::string giver = QuestLog::resolve_giver(one->giver);
			const Npc*  npc   = data.npcs.find(giver);
			std::string place = npc ? fill("   %s (x=%d, z=%d)", npc->name, npc->pos.x, npc->pos.z) : giver.empty() ? "" : "   자료 없음: " + giver;
			rows.push_back(note(fill("  Lv.%-3d %s%s\n      보상: 경험치 %d · %d골드", one->req_level, one->title, place, one->reward.exp, one->reward.gold)));
			if (npc) rows.push_back({.text = fill("        ↳ %s에게 길 안내", npc->name), .press = [&desk, npc] { lead_to(desk, *npc); }});
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}
