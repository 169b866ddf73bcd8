// The book that explains the game: chapters that somebody wrote, and tables that are made from the content.
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/life/crafting.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/travel/map_data.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/overlays/pad.h"

#include <algorithm>

namespace {

using Rows::List, Rows::note;

List zones(const Desk& desk) {
	List rows;
	for (auto& place : MapData::places(desk.game.data, desk.map, desk.game.player.state, desk.surroundings.at)) {
		using Kind = MapPlace::Kind;
		if (place.kind != Kind::Zone && place.kind != Kind::Dungeon && place.kind != Kind::WildField) continue;
		const std::string levels = MapData::level_text(place.low, place.high);
		rows.push_back(note(fill("%s   %s · 마을에서 %s %s%s", place.name, levels.empty() ? "레벨 모름" : levels, MapData::distance_text(glm::length(place.at)), MapData::compass(place.at),
		                         place.kind == MapPlace::Kind::Dungeon ? "  · 던전" : "")));
	}
	return rows;
}

List monsters(const Desk& desk) {
	const GameData& data = desk.game.data;
	std::vector<const Monster*> all;
	for (auto& monster : data.monsters) all.push_back(&monster);
	std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->level < b->level; });
	List rows;
	for (auto* monster : all)
		rows.push_back({.state = Page::Row::Note, .text = fill("Lv.%3d  %s   (%s)", monster->level, monster->name, monster->zone.empty() ? "어딘가" : data.zones.name_of(monster->zone)), .monster = monster->id});
	return rows;
}

List jobs(const Desk& desk) {
	const GameData& data = desk.game.data;
	List rows;
	for (auto& job : data.jobs) rows.push_back(note(fill("[%d차] %s%s\n%s", job.tier, job.name, job.hidden ? "  (숨은 직업)" : "", job.desc)));
	return rows;
}

List skills(const Desk& desk) {
	const GameData& data = desk.game.data;
	List rows;
	for (auto& skill : data.skills) rows.push_back(note(fill("%s   힘 %d\n%s", skill.name, skill.power, skill.source)));
	return rows;
}

List recipes(const Desk& desk) {
	const GameData& data = desk.game.data;
	List rows;
	for (auto& recipe : data.recipes) {
		std::vector<std::string> materials;
		for (auto& [id, count] : recipe.materials) materials.push_back(fill("%s x%d", data.items.name_of(id), count));
		rows.push_back({.state = Page::Row::Note, .text = fill("%s  →  %s x%d\n재료: %s · 돈 %d골드 · Lv.%d부터", Crafting::station_name(recipe.station),
		                data.items.name_of(recipe.result), recipe.count, join(materials, "  "), recipe.gold, recipe.req_level), .item = recipe.result});
	}
	return rows;
}

List items(const Desk& desk) {
	const GameData& data = desk.game.data;
	List rows;
	for (auto& item : data.items) rows.push_back({.state = Page::Row::Note, .text = fill("%s   %d골드\n%s", item.name, item.price, item.desc), .item = item.id});
	return rows;
}

List achievements(const Desk& desk) {
	const GameData& data = desk.game.data;
	List rows;
	for (auto& one : data.achievements) rows.push_back(note(one.hidden ? "???   (숨은 업적)" : fill("%s\n%s", one.name, one.desc)));
	return rows;
}

List pad(const Desk&) {
	List rows;
	for (auto& row : GamePad::guide_rows()) rows.push_back({.state = Page::Row::Note, .text = row.control, .value = row.job});
	return rows;
}

constexpr struct {
	std::string_view title;
	List (*rows)(const Desk&);
} TABLES[] = {
	{"사냥터 전부 보기 (레벨·거리)", zones},
	{"몬스터 전부 보기 (레벨 순서)", monsters},
	{"직업 전부 보기", jobs},
	{"스킬 전부 보기", skills},
	{"만드는 법 전부 (재료와 값)", recipes},
	{"물건 전부 보기 (값·설명)", items},
	{"업적 전부 보기", achievements},
	{"게임패드 단추 표", pad},
};

Page text_page(const Desk& desk, std::string title, std::function<List()> text) {
	return {.title = std::move(title), .icon = "guide", .rows = [&desk, text](const Page::Asked&) {
		List rows = text();
		rows.push_back(Rows::back(desk, guide_window));
		return rows;
	}};
}

Page chapter(const Desk& desk, const GuideChapter& chapter) {
	return text_page(desk, chapter.title.empty() ? chapter.id : chapter.title, [&desk, &chapter] {
		List rows;
		for (size_t i = 0; i < chapter.lines.size(); i++) {
			const auto line = [&](auto& own) { return i < own.size() && !own[i].empty() ? own[i] : chapter.lines[i]; };
			rows.push_back(note(desk.game.platform.hint(chapter.lines[i], line(chapter.touch), line(chapter.pad))));
		}
		return rows;
	});
}

}  // namespace

Page guide_window(const Desk& desk) {
	return {.title = "안내서", .rows = [&desk](const Page::Asked&) {
		List rows;
		for (auto& one : desk.game.data.guide)
			rows.push_back(Rows::to(desk, "[책]  " + (one.title.empty() ? one.id : one.title), [&one](const Desk& desk) { return chapter(desk, one); }));
		for (auto& table : TABLES)
			rows.push_back(Rows::to(desk, "[표]  " + std::string(table.title), [&table](const Desk& desk) {
				return text_page(desk, std::string(table.title), [&desk, &table] { return table.rows(desk); });
			}));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	}};
}
