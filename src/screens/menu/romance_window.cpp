#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/romance.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"

Page romance_window(const Desk& desk, const std::string& knight) {
	const Romance::Question& asked = Romance::question(desk.game.player.state);
	return {.title = fill("낭만이냐 효율이냐 (%d/%d)", Romance::picks(desk.game.player.state), Romance::NEED), .rows = [&desk, knight, &asked](const Page::Asked&) {
		auto answer = [&desk, knight](bool romantic) {
			return [&desk, knight, romantic] {
				const Tried tried = Romance::answer(desk.game.player, knight, romantic);
				desk.windows.close();
				show_outcome(desk, tried);
				if (romantic && !tried.passed) desk.windows.open(romance_window(desk, knight));
			};
		};
		return Rows::List{
			Rows::heading(fill("%s: %s", knight, asked.ask)),
			Rows::note("(낭만을 고르면 얻는 게 없어요. 그게 낭만이에요.)"),
			{.text = fill("낭만 — %s", asked.romantic), .press = answer(true)},
			{.text = fill("효율 — %s", asked.efficient), .press = answer(false)},
			{.text = "← 나중에 대답하기", .press = [&desk] { desk.windows.close(); }},
		};
	}};
}
