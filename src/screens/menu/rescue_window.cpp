#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"

Page rescue_window(const Desk& desk, const Rescue::Fallen& who, std::function<void()> save) {
	return {.title = fill("쓰러진 모험가 — %s", who.name()), .rows = [&desk, who, save](const Page::Asked&) {
		const Player& helper = desk.game.player;
		Rows::List rows{Rows::heading(fill("%s: %s", who.name(), who.cry())), Rows::note(fill("지금까지 일으켜 준 사람: %d명", helper.state.stat("party_saves")))};
		if (helper.best_potion_id().empty()) rows.push_back(Rows::note("물약이 하나도 없어요! 상점에서 사 와야 일으킬 수 있어요."));
		else rows.push_back({.text = "[물약을 먹여 일으킨다]", .press = [&desk, save] { desk.windows.close(); save(); }});
		rows.push_back({.text = "← 그냥 지나간다", .press = [&desk] { desk.windows.close(); }});
		return rows;
	}};
}
