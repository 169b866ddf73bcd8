// Everything that the character has hunted, found, fished and achieved, and the titles earned by it.
#include "rules/game.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/player/titles.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "sound/sfx.h"

namespace {

using Rows::List, Rows::note, Rows::heading, Rows::hit;

List monsters(const Desk& desk, const std::string& search) {
	const Game& game = desk.game;
	List rows{heading(fill("잡아 본 몬스터 %d / %d 종류", game.codex.monster_seen(game.player.state), game.codex.monster_total()))};
	for (auto& monster : game.data.monsters) {
		int64_t kills = game.player.state.kill_counts.get(monster.id, 0);
		if (kills > 0 && hit(monster.name, search))
			rows.push_back({.state = Page::Row::Note, .text = fill("%s%s   Lv.%d · %d마리 잡음\n%s", monster.boss ? "★ " : "", monster.name, monster.level, kills, monster.desc), .monster = monster.id});
		else if (kills <= 0 && trim(search).empty())
			rows.push_back(note(fill("  ?  ???   (Lv.%d)", monster.level), Tok::INK_OFF));
	}
	return rows;
}

List items(const Desk& desk, const std::string& search) {
	const Codex& codex = desk.game.codex;
	List rows{heading(fill("모아 본 물건 %d / %d 종류", codex.item_seen(), codex.item_total()))};
	for (auto& item : desk.game.data.items)
		if (codex.has_seen(item.id) && hit(item.name, search))
			rows.push_back({.state = Page::Row::Note, .text = fill("%s   (%d골드)\n%s", item.name, item.price, item.desc), .item = item.id});
	if (rows.size() == 1) rows.push_back(note("  아직 아무것도 못 봤어. 몬스터를 잡아 보자!"));
	if (int unseen = codex.item_total() - codex.item_seen(); unseen > 0) rows.push_back(note(fill("  ?  아직 못 본 물건 %d개", unseen), Tok::INK_OFF));
	return rows;
}

List fish(const Desk& desk) {
	const Codex& codex = desk.game.codex;
	List rows{heading(fill("건져 본 것 %d / %d 종류", codex.fish_seen(), codex.fish_total()))};
	for (const char* id : Codex::FISH_IDS) {
		const Item item = desk.game.data.items.or_placeholder(id);
		if (codex.has_seen(id)) rows.push_back({.state = Page::Row::Note, .text = fill("%s\n%s", item.name, item.desc), .item = id});
		else rows.push_back(note("  ?  ???", Tok::INK_OFF));
	}
	return rows;
}

List achievements(const Desk& desk, const std::string& search) {
	const Game& game = desk.game;
	List rows{heading(fill("깬 업적 %d / %d 개", game.codex.done_count(), game.codex.ach_total()))};
	for (auto& achievement : game.data.achievements) {
		auto line = game.codex.line_of(achievement, game.player);
		if ((line.hidden && !line.done && line.now <= 0) || !hit(line.name, search)) continue;
		rows.push_back(note(fill("  %s  %s   (%s)\n%s", line.done ? "●" : "○", line.name, line.done ? "완료!" : fill("%d/%d", line.now, line.goal), line.desc),
		                    line.done ? std::optional(Tok::GOOD) : std::nullopt));
	}
	return rows;
}

void wear(const Desk& desk, const std::string& title) {
	Game& game = desk.game;
	auto  worn = Titles::set_title(game.player.state, title, game.codex, game.data.achievements);
	if (!worn) return desk.toast(worn.reason.empty() ? "안 되는데?" : worn.reason);
	desk.sfx.play("unlock");
	desk.toast(worn.title.empty() ? "칭호를 뗐다." : fill("이제부터 《%s》다!", worn.title));
}

List titles(const Desk& desk, const std::string& search) {
	const Game& game   = desk.game;
	std::string now    = Titles::current(game.player.state);
	auto        earned = Titles::available(game.player.state, game.codex, game.data.achievements);
	List rows{heading(fill("지금 칭호: %s", now.empty() ? "(없음)" : fill("《%s》", now))), note("업적을 깨거나 마을에 소문이 나면 칭호를 받는다. 친구들 화면에도 보인다.")};
	if (earned.empty()) rows.push_back(note("아직 받은 칭호가 없어. 업적을 하나 깨 보자!"));
	else if (!now.empty()) rows.push_back({.text = "[떼기]  칭호 없이 이름만 쓰기", .press = [&desk] { wear(desk, ""); }});
	for (auto& title : earned)
		if (hit(title, search)) rows.push_back({.text = ::fill("%s《%s》", title == now ? "▶ " : "   ", title), .press = [&desk, title] { wear(desk, title); }});
	return rows;
}

}  // namespace

Page codex_window(const Desk& desk) {
	return {
		.title = desk.game.platform.hint("도감 (X)", "도감"),
		.tabs  = {{"monster", "몬스터"}, {"item", "물건"}, {"fish", "물고기"}, {"ach", "업적"}, {"title", "칭호"}},
		.field = "찾기 — 이름을 쳐 봐",
		.rows  = [&desk](const Page::Asked& asked) {
			if (asked.tab == "item") return items(desk, asked.text);
			if (asked.tab == "fish") return fish(desk);
			if (asked.tab == "ach") return achievements(desk, asked.text);
			return asked.tab == "title" ? titles(desk, asked.text) : monsters(desk, asked.text);
		},
	};
}
