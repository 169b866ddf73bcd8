// The daily wheel of fortune: what it has won, and its prizes.
#include "core/wall_clock.h"
#include "rules/game.h"
#include "rules/life/attendance.h"
#include "rules/life/roulette.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

#include <algorithm>

// The first line: the wheel is turning, or it has won something, or what a spin costs.
static Page::Row wheel_line(const Desk& desk, int64_t day) {
	double now = desk.game.clock.seconds();
	if (desk.memory.wheel.is_spinning(now)) return Rows::heading("돌아간다… 두구두구두구!");
	int landed = desk.memory.wheel.landed_on(now);
	if (landed < 0) return Rows::heading(Roulette::status_text(desk.game.player.state, day));
	const Roulette::Slot& slot = Roulette::slots()[size_t(landed)];
	return Rows::note(slot.blank() ? "[꽝]에 멈췄어!\n아쉽다… 내일 또 도전하자" : fill("[%s] 당첨!\n%s 받았어!", std::string(slot.name), desk.memory.wheel_prize), slot.color.lightened(0.35));
}

// A spin that costs more than half of the player's gold is asked about first.
static void spin(const Desk& desk, int64_t cost) {
	const int64_t gold = desk.game.player.wallet.gold;
	if (cost <= gold / 2) return desk.wishes.roulette_spin_requested();
	desk.windows.confirm(fill("가진 돈 %d골드에서 %d골드나 든다. 그래도 돌릴까?", gold, cost), "돌리기", [&desk] {
		desk.windows.open(roulette_window(desk));
		desk.wishes.roulette_spin_requested();
	});
}

Page roulette_window(const Desk& desk) {
	auto build = [&desk](Element& room) {
		constexpr double LEAST = 180, MOST = 400, ROWS = 100;  // px
		auto&    wheel = room.add<WheelView>(desk.memory.wheel, [&desk] { return desk.game.clock.seconds(); });
		Element& list  = *room.parent();
		list.on_resize = [&list, wheel = Handle<WheelView>(wheel)] {
			if (wheel) wheel->min_size = Vec2{0, clamp(list.size().y - ROWS, LEAST, MOST)};
		};
	};
	return {.title = "하루 룰렛" + desk.game.platform.hint(" (F2)", "", ""), .purse = true, .build = build, .rows = [&desk](const Page::Asked&) {
		const Player& who   = desk.game.player;
		int64_t       day   = Roulette::today(desk.game.clock, who.state), cost = Roulette::spin_cost(who.state, day);
		bool          turns = desk.memory.wheel.is_spinning(desk.game.clock.seconds());
		Rows::List rows{
			{.state = turns || who.wallet.gold < cost ? Page::Row::Off : Page::Row::Ready, .text = cost == 0 ? "공짜로 돌리기!" : fill("한 번 더 (%d골드)", cost), .press = [&desk, cost] { spin(desk, cost); }},
			wheel_line(desk, day),
			Rows::to(desk, fill("[하루 접속 보상]  도장판 보기 (%d / %d 칸)", Attendance::stamps(who.state), Attendance::STAMP_GOAL), attendance_window),
			Rows::note("이런 상이 들어 있어"),
		};
		for (auto& slot : Roulette::slots()) rows.push_back({.state = Page::Row::Note, .text = Roulette::slot_line(slot), .item = slot.item, .colour = slot.color.lightened(0.35)});
		rows.push_back(Rows::note("매일 한 판은 공짜! 며칠을 이어서 들어오면 상이 더 커져.\n한 번 더 돌릴 때마다 값은 두 배가 된다. 너무 욕심내지 말자."));
		return rows;
	}};
}
