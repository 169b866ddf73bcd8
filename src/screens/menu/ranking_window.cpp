// The hall of fame: all players that this game knows of, by level, gold, kills and achievements.
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/social/ranking.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"

#include <algorithm>

namespace {

constexpr Colour GOLD{1, 0.86, 0.42}, ELSEWHERE{0.66, 0.86, 1}, HERE{0.7, 0.95, 0.7};

Page::Row line(const Ranking::Row& row, const Ranking::Kind& kind) {
	const Colour colour = row.mine && row.online ? GOLD : !row.server.empty() ? ELSEWHERE : row.online ? HERE : Tok::INK_BODY;
	return Rows::note(Ranking::line_of(row, kind), colour);
}

std::vector<Ranking::Row> friends(const Surroundings& around) {
	std::vector<Ranking::Row> rows;
	for (auto& one : around.friends) rows.push_back({one.name, one.level, one.gold, one.kills, one.achievements});
	return rows;
}

}  // namespace

Page ranking_window(const Desk& desk) {
	std::vector<Ranking::Row> slots;  // once: they lie on the disk
	for (auto& slot : desk.game.saves.playable_slots()) slots.push_back({slot.raw_name, slot.level});

	Page page{.title = "명예의 전당", .rows = [&desk, slots](const Page::Asked& asked) {
		const auto* kind = std::find_if(std::begin(Ranking::KINDS), std::end(Ranking::KINDS) - 1, [&](auto& one) { return one.key == asked.tab; });
		const Game& game = desk.game;
		const auto  all  = Ranking::board(kind->key, Ranking::me_row(game.player, game.codex.done_count()), slots, friends(desk.surroundings), desk.servers.others_rows());
		const int   mine = Ranking::my_rank(all);
		Rows::List rows{Rows::heading(fill("%s 순위 — 나는 %d등!", kind->label, mine))};
		for (auto& row : all)
			if (row.rank <= Ranking::SHOW) rows.push_back(line(row, *kind));
		if (mine > Ranking::SHOW) {
			rows.push_back(Rows::note("…"));
			rows.push_back(line(all[size_t(mine - 1)], *kind));
		}
		const bool alone = std::all_of(all.begin(), all.end(), [](auto& row) { return row.mine; });
		rows.push_back(Rows::note(alone ? "지금은 나밖에 없다. 친구가 서버에 들어오면 여기 바로 뜬다!" : "여기 있는 사람은 전부 진짜다. 파란 글씨는 다른 서버 사람!", Tok::INK_SUB));
		return rows;
	}};
	if (desk.servers.can_browse()) {  // goes on looking for players on other servers while the window is open
		page.build  = [&desk](Element&) { desk.servers.start_browsing(); };
		page.closed = [&desk] { desk.servers.stop_browsing(); };
	}
	for (auto& kind : Ranking::KINDS) page.tabs.push_back({kind.key, kind.label});
	return page;
}
