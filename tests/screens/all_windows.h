// Every window of the game, for the test that looks for faults and for the pictures of `build/windows`; and the two players who
// open them: a newcomer, and somebody who has everything.
#pragma once
#include "hud_alone.h"
#include "rules/dungeon/tower.h"
#include "rules/life/pet.h"
#include "rules/player/codex.h"
#include "rules/social/board.h"
#include "rules/social/guild.h"
#include "screens/menu/villager_windows.h"

struct ShownWindow {
	const char* name;
	Page (*make)(const Desk& desk);
	const char* tab   = "";
	const char* press = "";  // the row that leads to it from there
};
inline const ShownWindow ALL_WINDOWS[] = {
	{"album", album_window},
	{"apple", [](const Desk& desk) { return apple_window(desk, 1); }},
	{"attendance", attendance_window},
	{"bag", bag_window},
	{"board", board_window},
	{"booth", booth_window},
	{"codex-monsters", codex_window, "monster"},
	{"codex-items", codex_window, "item"},
	{"codex-fish", codex_window, "fish"},
	{"codex-achievements", codex_window, "ach"},
	{"codex-titles", codex_window, "title"},
	{"advice-craft", convenience_window, "", "[만들기]"},
	{"advice-items", convenience_window, "", "[아이템]"},
	{"advice-jobs", convenience_window, "", "[직업]"},
	{"advice-quests", convenience_window, "", "[할 일]"},
	{"advice-skills", convenience_window, "", "[스킬]"},
	{"advice-status", convenience_window, "", "[내 수준]"},
	{"advice-zones", convenience_window, "", "[사냥터]"},
	{"company", [](const Desk& desk) { return desk.net.host_game(), company_window(desk); }},
	{"company-alone", [](const Desk& desk) { return desk.net.leave(), company_window(desk); }},
	{"convenience", convenience_window},
	{"crafting", [](const Desk& desk) { return crafting_window(desk, "smith", "망치 할아버지"); }, "all"},
	{"crafting-food", [](const Desk& desk) { return crafting_window(desk, "alchemist"); }, "food"},
	{"gift", [](const Desk& desk) { return gift_window(desk, "wooden_club"); }},
	{"creative", creative_window, "all"},
	{"guide", guide_window},
	{"guide-chapter", guide_window, "", "[책]"},
	{"guide-items", guide_window, "", "물건 전부"},
	{"guide-monsters", guide_window, "", "몬스터 전부"},
	{"guide-pad", guide_window, "", "게임패드"},
	{"guide-recipes", guide_window, "", "만드는 법"},
	{"guide-zones", guide_window, "", "사냥터 전부"},
	{"guild", guild_window},
	{"job", job_window},
	{"job-master", job_master_window},
	{"map", map_window},
	{"map-picked", [](const Desk& desk) { return map_window(desk, (*desk.game.data.zones.begin()).id); }},
	{"menu", menu_hub},
	{"party", party_window},
	{"pets", pets_window},
	{"present", [](const Desk& desk) { return present_window(desk, 1); }},
	{"quiz", quiz_window},
	{"quiz-question", quiz_window, "", "[쉬움 문제 풀기]"},
	{"ranking", ranking_window, "gold"},
	{"realty", realty_window},
	{"rescue", [](const Desk& desk) { return rescue_window(desk, {"rabbit_meadow", 1}, [] {}); }},
	{"romance", [](const Desk& desk) { return romance_window(desk, "도망친 기사"); }},
	{"roulette", roulette_window},
	{"services", [](const Desk& desk) { return services_window(desk, "부동산 아저씨", {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty", "board", "steal", "tower"}, [](const std::string&) {}); }},
	{"settings", settings_window},
	{"shop", shop_window, "all"},
	{"shop-armor", shop_window, "armor"},
	{"shop-sell", shop_window, "sell"},
	{"skills", skills_window},
	{"steal", [](const Desk& desk) { return steal_window(desk, "gossip_aunt", "수군수군 아주머니"); }},
	{"tasks", tasks_window},
	{"tower", [](const Desk& desk) { return tower_window(desk, Tower::can_enter(desk.game.player, {})); }},
	{"tower-clear", [](const Desk& desk) { return tower_clear_window(desk, 40, "골드 12345  경험치 67890  강화석 x12", [] { return 3.0; }); }},
	{"upgrade", upgrade_window},
	{"warp", warp_window},
};

// Returns false when the row that should lead there is missing.
inline bool open(HudAlone& h, const ShownWindow& window) {
	Page page = window.make(h.hud->desk);
	page.tab  = window.tab;
	h.hud->windows.open(std::move(page));
	h.run();
	auto* row = *window.press ? dynamic_cast<Button*>(h.see(window.press)) : nullptr;
	if (row) row->press();
	h.run();
	return row || !*window.press;
}

// Gives the player the longest name, the fullest bag, everything that one can have, nine digits of gold, and many
// friends.
inline void become_veteran(HudAlone& h) {
	Game&   game = h.game;
	Player& who  = game.player;
	who.state.name  = "긴이름을가진용사열두자";
	who.wallet.gold = 987654321;
	who.state.level = 99;
	for (auto& item : game.data.items) who.add_item(item.id, 99);
	for (auto& skill : game.data.skills)
		if (who.skills.size() < 40) who.skills.push_back(LearnedSkill(skill));
	for (auto& monster : game.data.monsters) who.state.kill_counts[monster.id] = 123456;
	for (auto& pet : Pet::species()) game.pets.hatch(who.state, pet.id);
	for (auto& zone : game.data.zones) who.state.warps.push_back(zone.id);
	for (int x = 3; x < 7; x++) {
		const std::string land = std::to_string(x) + ":4";
		who.state.lands[land].kind = "healing";
		who.state.seen_lands[land] = {.name = "바람 부는 언덕 아래 쉼터", .kind = "healing"};
	}
	for (GearSlot slot : ALL_SLOTS)
		for (auto& item : game.data.items)
			if (Equipment::slot_of(item) == slot && who.equip_item(item.id)) break;
	game.codex.sync_inventory(who.inventory);
	game.codex.check(who);
	who.refresh_hp(true);

	const std::string friends = "친구이름도길고길다열두자";
	for (int i = 1; i <= 12; i++) h.surroundings.friends.push_back({i, friends, friends, "토끼단", 3.0 * i, 99, 987654321, 123456, 99});
	game.guild.from_save({"아주긴길드이름열두글자네", who.state.name, {who.state.name, friends, "달"}, 42, 77, "내일 저녁 여덟 시에 토끼굴 앞에서 만나자. 꼭 와야 해, 안 오면 서운해!"});
	for (int i = 0; i < 5; i++) game.board.add_post(fill("%s%d", friends, i), "큰 물고기는 다리 밑에 있다. 아침 일찍, 비가 올 때, 미끼 없이도 잘 문다. 낚싯대는 상점에서 판다.");
}

struct ScreenKind {
	const char* name;
	Vec2        size;
	bool        touch;
	double      dots = 1;  // px in a point
};
inline constexpr ScreenKind SCREENS[] = {
	{"1280x720", {1280, 720}, false}, {"1920x1080", {1920, 1080}, false}, {"800x600", {800, 600}, false}, {"844x390", {844, 390}, true},
	{"phone", {1169, 540}, true, 1.385}, {"phone-upright", {540, 1169}, true, 1.385},  // 844 × 390 points
};

// As long as this exists, the game believes that it runs on a screen with so many device pixels in each point.
struct Density {
	explicit Density(const ScreenKind& screen) { setenv("DOTS", std::to_string(screen.dots).c_str(), 1); }
	~Density() { unsetenv("DOTS"); }
};
