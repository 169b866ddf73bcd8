#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/party_board.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/windows.h"

Page party_window(const Desk& desk) {
	auto answer = std::make_shared<std::string>();
	return {.title = "파티 모집", .rows = [&desk, answer](const Page::Asked&) {
		const CharacterState& state = desk.game.player.state;
		const int64_t         count = PartyBoard::rejected_count(state);
		Rows::List rows{Rows::note(fill("지원해도 거의 다 거절해요. 거절을 견딘 횟수: %d번", count)), Rows::note(PartyBoard::endure_line(count)),
		                Rows::note("(한 글에 하루 한 번만 지원할 수 있어요)")};
		if (!answer->empty()) rows.insert(rows.begin(), Rows::heading(*answer));
		for (auto& ad : PartyBoard::ads(state)) {
			if (!PartyBoard::can_apply(state, ad.index)) rows.push_back(Rows::note(fill("%s  — 오늘은 이미 지원했다", ad.title)));
			else rows.push_back({.text = "[지원] " + ad.title, .press = [&desk, answer, index = ad.index] {
				const Tried tried = PartyBoard::apply(desk.game.player, index, desk.game.data.jobs);
				*answer = tried.toast;
				show_outcome(desk, tried);
				desk.game.player.check_job_unlocks();
			}});
		}
		rows.push_back(Rows::to(desk, "← 게시판으로", board_window));
		return rows;
	}};
}
