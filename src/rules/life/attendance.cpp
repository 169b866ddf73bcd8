#include "rules/life/attendance.h"
#include <algorithm>
#include "rules/monsters/loot.h"

namespace {

constexpr int64_t FOREVER_GOLD = 1000, FOREVER_BONUS = 500, FOREVER_STEP = 10, FOREVER_MAX = 9000;

int streak(const CharacterState& state) { return std::max(0, state.attend.streak); }

int streak_after(const CharacterState& state, int64_t day) {
	return day == int64_t{state.attend.day} + 1 ? std::min(std::max(1, streak(state)), 1'000'000) + 1 : 1;
}

}  // namespace

int  Attendance::stamps(const CharacterState& state) { return std::clamp(state.attend.stamps, 0, STAMP_GOAL); }
bool Attendance::can_check_in(const CharacterState& state, int64_t day) { return state.attend.day != day; }

int64_t Attendance::forever_gold(int64_t streak) {
	return streak < FOREVER_FROM ? 0 : std::min(FOREVER_GOLD + FOREVER_BONUS * ((streak - FOREVER_FROM) / FOREVER_STEP), FOREVER_MAX);
}

std::string Attendance::status_text(const CharacterState& state, int64_t day) {
	const int row = streak(state);
	std::string card = fill("도장 %d / %d 칸   ·   연속 %d일째", stamps(state), STAMP_GOAL, row);
	if (state.attend.cycles > 0) card += fill("   (도장판 %d장 완성!)", state.attend.cycles);

	const auto mark = std::find_if(std::begin(STREAK_GOLD), std::end(STREAK_GOLD), [&](int days) { return days > row; });
	const std::string next = mark != std::end(STREAK_GOLD) ? fill("연속 %d일이면 %d골드! (%d일 남음)", *mark, STREAK_GOLD_AMOUNT, *mark - row)
		: row < FOREVER_FROM ? fill("연속 %d일부터는 날마다 보상을 준다. (%d일 남음)", FOREVER_FROM, FOREVER_FROM - row)
		                     : fill("연속 %d일 — 이제 날마다 %d골드를 받는다!", row, forever_gold(row));
	return join({card, can_check_in(state, day) ? "오늘 도장이 아직 비어 있어. 쾅 찍자!" : "오늘 도장은 찍었어. 내일 또 보자.", next,
	             fill("도장 %d칸을 채우면 특별상: %d골드 + 새끼 용 알!", STAMP_GOAL, FULL_GOLD)}, "\n");
}

Attendance::CheckIn Attendance::check_in(Character& who, int64_t day) {
	if (!can_check_in(who.state, day)) return {};
	AttendanceCard& card = who.state.attend;
	const int row = streak_after(who.state, day), stamped = std::min(stamps(who.state) + 1, STAMP_GOAL);
	CheckIn result{true};
	Reward pay{.items = {{"potion_small", 1}}};
	result.lines.push_back(fill("도장 쾅! %d / %d 칸   (연속 %d일째)", stamped, STAMP_GOAL, row));

	result.full = stamped == STAMP_GOAL;
	if (result.full) {
		pay.gold += FULL_GOLD;
		pay.items["egg_dragonet"] += 1;
		pay.items["potion_large"] += 5;
		card.cycles = std::clamp(card.cycles, 0, 1'000'000) + 1;
		result.lines.push_back(fill("도장판 완성! 특별상 %d골드 + 새끼 용 알을 받았다!", FULL_GOLD));
	}
	if (row == 1) card.marks.clear();  // a new streak earns them all again
	for (const int mark : STREAK_GOLD) {
		if (row < mark || std::find(card.marks.begin(), card.marks.end(), mark) != card.marks.end()) continue;
		card.marks.push_back(mark);
		result.marks.push_back(mark);
		pay.gold += STREAK_GOLD_AMOUNT;
		result.lines.push_back(fill("연속 %d일 달성! %d골드!", mark, STREAK_GOLD_AMOUNT));
	}
	if (const int64_t daily = forever_gold(row); daily > 0) {
		pay.gold += daily;
		result.lines.push_back(fill("연속 %d일 — 오늘의 보상 %d골드!", row, daily));
	}

	card.day = static_cast<int>(day);
	card.stamps = result.full ? 0 : stamped;
	card.streak = row;
	card.total = std::clamp(card.total, 0, 1'000'000) + 1;
	Loot::grant(who, pay);
	return result;
}
