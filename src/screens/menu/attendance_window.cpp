// The card with a stamp for each day on which one has played.
#include "core/wall_clock.h"
#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/life/attendance.h"
#include "rules/player/player.h"
#include "rules/settings/screen_layout.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int    COLUMNS = 10;
constexpr double CELL    = 54, GAP = 6;  // px
constexpr Colour RED{0.72, 0.16, 0.2}, DARK{0.12, 0.13, 0.16};

void add_card(Element& room, int filled) {
	auto&        card = room.add<Grid>(COLUMNS, Vec2{GAP});
	const double wide = ScreenLayout::panel_rect(room.ui().size()).size.x - 40, cell_size = std::min(CELL, std::floor((wide + GAP) / COLUMNS) - GAP);
	for (int i = 0; i < Attendance::STAMP_GOAL; i++) {
		bool  stamped = i < filled;
		auto& cell    = card.add<Panel>(BoxStyle{.fill = stamped ? RED : DARK, .radius = stamped ? cell_size / 2 : 6});
		cell.min_size = Vec2{cell_size};
		TextStyle text = UiStyle::text(stamped ? Tok::HEAD : 12, stamped ? Colour{} : Tok::INK_OFF, Align::Centre);
		text.upright   = Align::Centre;
		cell.add<Label>(stamped ? "쾅" : std::to_string(i + 1), text);
	}
}

}  // namespace

Page attendance_window(const Desk& desk) {
	return {
		.title = "하루 접속 보상",
		.snug  = true,
		.build = [&desk](Element& room) { add_card(room, Attendance::stamps(desk.game.player.state)); },
		.refits = true,
		.rows  = [&desk](const Page::Asked&) {
			const CharacterState& state = desk.game.player.state;
			const int64_t today = Attendance::today(desk.game.clock, state);
			auto&         marks = Attendance::STREAK_GOLD;
			Rows::List    rows{
				Rows::heading(Attendance::status_text(state, today)),
				Rows::note("도장은 하루 빠져도 안 지워진다. 하지만 «연속»은 하루만 빠져도 1일로 돌아간다."),
				Rows::note(fill("연속 %d · %d · %d일에 각각 %d골드. 연속 %d일부터는 날마다 보상!", marks[0], marks[1], marks[2], Attendance::STREAK_GOLD_AMOUNT, Attendance::FOREVER_FROM)),
			};
			if (Attendance::can_check_in(state, today))  // for new characters, and for players who play past midnight
				rows.insert(rows.begin(), Page::Row{.text = "[쾅!]  오늘 도장 찍기", .press = [&desk] {
					desk.wishes.stamp_requested();
					desk.windows.open(attendance_window(desk));
				}});
			return rows;
		},
	};
}
