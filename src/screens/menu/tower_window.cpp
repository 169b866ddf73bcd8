#include "rules/dungeon/tower.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/wishes.h"

namespace {
std::string best_line(const Desk& desk) {
	const int best = Tower::best(desk.game.player.state);
	return best > 0 ? fill("%d층", best) : std::string("아직 없음");
}
}  // namespace

Page tower_window(const Desk& desk, const Result& gate) {
	return {.title = "타워 도전", .rows = [&desk, gate](const Page::Asked&) {
		Rows::List rows{
			Rows::note(fill("타워는 1층부터 %d층까지 있어.\n그 층 몬스터를 하나도 안 남기고 다 잡으면 %d초 뒤에 다음 층으로 올라가!\n층이 높아질수록 몬스터도 세져. %d층마다 보스가 나온다.",
			                Tower::MAX_FLOOR, Tower::WARP_SEC, Tower::BOSS_EVERY)),
			Rows::note(fill("가진 입장권: %d장   (한 번 들어갈 때 1장 쓴다)", desk.game.player.count_of(Tower::TICKET))),
			Rows::note(fill("내 최고 기록: %s", best_line(desk))),
		};
		if (gate) rows.push_back({.text = "[도전 시작!]  입장권 1장을 쓴다", .press = [&desk] { desk.windows.close(); desk.wishes.tower_start_requested(); }});
		else rows.push_back(Rows::note(gate.reason, Tok::WARN));
		return rows;
	}};
}

Page tower_clear_window(const Desk& desk, int floor, const std::string& won, std::function<double()> left) {
	return {.title = fill("타워 %d층 클리어!", floor), .wary = true, .rows = [&desk, floor, won, left](const Page::Asked&) {
		const int seconds = std::max(1, int(std::ceil(left())));
		return Rows::List{
			Rows::note(fill("받은 선물 — %s", won)),
			Rows::heading(floor >= Tower::MAX_FLOOR ? std::string("타워 꼭대기 정복! 잠시 뒤에 밖으로 나간다.") : fill("%d초 뒤에 %d층으로 올라가!", seconds, floor + 1)),
			Rows::note(fill("최고 기록: %s", best_line(desk))),
			{.text = "[타워에서 나가기]", .press = [&desk] { desk.wishes.tower_leave_requested(); }},
			{.text = "[기다리기]", .press = [&desk] { desk.windows.close(); }},
		};
	}};
}
