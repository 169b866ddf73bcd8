// The wheel's prizes, and the button that turns it. Until it is drawn, a spin is paid at once.
#include "core/wall_clock.h"
#include "rules/game.h"
#include "rules/life/attendance.h"
#include "rules/life/roulette.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

Page roulette_window(const Desk& desk) {
	return {.title = std::string(desk.game.platform.hint("하루 룰렛 (F2)", "하루 룰렛")), .purse = true, .rows = [&desk](const Page::Asked&) {
		const Player& who  = desk.game.player;
		int64_t       day  = Roulette::today(desk.game.clock, who.state), cost = Roulette::spin_cost(who.state, day);
		Rows::List rows{
			Rows::heading(Roulette::status_text(who.state, day)),
			{.state = who.wallet.gold < cost ? Page::Row::Off : Page::Row::Ready, .text = cost == 0 ? "공짜로 돌리기!" : fill("한 번 더 (%d골드)", cost), .press = [&desk] { desk.wishes.roulette_spin_requested(); }},
			Rows::to(desk, fill("[하루 접속 보상]  도장판 보기 (%d / %d 칸)", Attendance::stamps(who.state), Attendance::STAMP_GOAL), attendance_window),
			Rows::note("이런 상이 들어 있어"),
		};
		for (auto& slot : Roulette::slots()) rows.push_back({.state = Page::Row::Note, .text = Roulette::slot_line(slot), .item = slot.item, .colour = slot.color.lightened(0.35)});
		rows.push_back(Rows::note("매일 한 판은 공짜! 며칠을 이어서 들어오면 상이 더 커져.\n한 번 더 돌릴 때마다 값은 두 배가 된다. 너무 욕심내지 말자."));
		return rows;
	}};
}
