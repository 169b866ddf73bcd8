// Short cuts, and the way to all pages of advice.
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/advice_pages.h"
#include "screens/menu/album.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

using Rows::List, Rows::note, Rows::heading;

static Page::Row land_row(const Desk& desk) {
	auto lands = my_lands(desk);
	if (lands.empty()) return note("[내 땅]  아직 없어 — 들판의 «빈 땅 팝니다» 팻말에서 살 수 있어");
	if (lands.size() > 1) return Rows::to(desk, fill("[내 땅으로 가기]  내 땅 %d곳 — 눌러서 고르기", lands.size()), warp_window);
	const Warp::Destination& land = lands.front();
	if (land.here) return note(fill("[내 땅]  «%s» — 지금 여기야!", land.name));
	if (!desk.surroundings.no_warp.empty()) return note("[내 땅]  지금은 못 가 — " + desk.surroundings.no_warp);
	return {.text = fill("[내 땅으로 가기]  «%s»", land.name), .press = [&desk, id = land.id] {
		desk.windows.close();
		desk.wishes.warp_requested(id);
	}};
}

Page convenience_window(const Desk& desk) {
	return {.title = "편의기능", .rows = [&desk](const Page::Asked&) {
		Player&   who      = desk.game.player;
		Platform& platform = desk.game.platform;
		const Job* job     = desk.game.data.jobs.find(who.state.job);
		List rows{heading(fill("Lv.%d · %s · 공격 %d · 방어 %d · 가진 돈 %d골드", who.level(), job ? job->name : "초보자", who.attack_power(), who.defense_power(), who.wallet.gold)), land_row(desk)};
		rows.push_back(Rows::to(desk, std::string(platform.hint("[순간이동]  가 본 사냥터·던전으로 (H)", "[순간이동]  가 본 사냥터·던전으로")), warp_window));
		rows.push_back(Rows::to(desk, fill("[오늘의 할 일]  %s", tasks_summary(desk.game)), tasks_window));
		rows.push_back(Rows::to(desk, "[출석]  하루 접속 보상 · 도장판", attendance_window));
		rows.push_back(Rows::to(desk, fill("[사진첩]  찰칵 찍고 넘겨 보기 (%d / %d장)", Album(desk.game.folders).count(), Album::MOST), album_window));
		rows.push_back(Rows::to(desk, "[내 수준]  지금 뭘 하면 되는지 알려 줘", AdvicePages::status));
		rows.push_back(Rows::to(desk, "[사냥터]  어디서 사냥하지?", AdvicePages::zones));
		rows.push_back(Rows::to(desk, "[마을]    상점 · 대장간 · 전직, 누구한테 가지?", AdvicePages::village));
		rows.push_back(Rows::to(desk, "[아이템]  스펙 · 만드는 법 · 얻는 법", AdvicePages::items));
		rows.push_back(Rows::to(desk, "[만들기]  뭐가 몇 개 모자란지", AdvicePages::making));
		rows.push_back(Rows::to(desk, "[스킬]    내가 배울 것", AdvicePages::skills));
		rows.push_back(Rows::to(desk, "[직업]    전직하는 법", AdvicePages::jobs));
		rows.push_back(Rows::to(desk, "[할 일]   퀘스트", AdvicePages::quests));
		rows.push_back(Rows::to(desk, platform.hint("[조작법]  키와 이야기", "[조작법]  단추와 이야기", "[조작법]  단추와 이야기"), guide_window));
		rows.push_back(Rows::to(desk, "[메뉴]    같이 놀기 · 길드 · 펫, 다 모여 있음", menu_hub));
		rows.push_back({.text = fill("[설정]    화면 밝기 : %s  (눌러서 바꾸기)", Platform::brightness_name(platform.brightness)), .press = [&platform] { platform.cycle_brightness(); }});
		rows.push_back({.text = fill("[설정]    좌표 늘 보기 : %s", who.state.show_coord ? "켬" : "끔"), .press = [&who] { who.state.show_coord = !who.state.show_coord; }});
		if (const Destination& to = desk.memory.destination; !to.name.empty())
			rows.push_back({.text = fill("[안내 중] «%s» — 눌러서 그만두기", to.name), .press = [&desk] { guide_to(desk, {}); }});
		return rows;
	}};
}
