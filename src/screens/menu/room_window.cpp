// Playing together, from within the game: how friends come in, who is there, and the way out.
#include "core/text.h"
#include "engine/ui/ui.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"

namespace {

// The page is made anew: only who is alone needs the field for codes.
void enter(const Desk& desk, const Net::Room& room, const std::string& news) {
	desk.toast(room ? news : room.reason);
	if (room) desk.windows.open(room_window(desk));
}

Rows::List ways_in(const Desk& desk, const std::string& typed) {
	Net&       net = desk.net;
	Rows::List rows{Rows::note("지금은 혼자다. 방을 열면 친구가 지금 이 마을로 들어온다.")};
	rows.push_back({.text = "[인터넷 방 만들기]  초대 코드로 어디서나 만난다", .press = [&desk, &net] {
		const Net::Room room = net.host_online();
		enter(desk, room, fill("인터넷 방을 열었다. 초대 코드는 %s", room.code));
	}});
	const bool web = desk.game.platform.is_web();
	if (!web) rows.push_back({.text = "[같은 와이파이 방 만들기]  집 안에서 주소로 만난다", .press = [&desk, &net] {
		const Net::Room room = net.host_game();
		enter(desk, room, fill("방을 열었다. 친구에게 이 주소를 알려 주자 → %s", room.address));
	}});
	rows.push_back({.text = "[친구 방 들어가기]  위 칸에 적은 방으로 간다", .press = [&desk, &net, typed] {
		enter(desk, contains(typed, ".") ? net.join_game(typed) : net.join_online(typed), "친구 방에 들어가는 중…");
	}});
	return rows;
}

Rows::List in_room(const Desk& desk) {
	Net&       net = desk.net;
	Rows::List rows{Rows::note(net.connected() ? net.status_text() : "길을 찾는 중…")};
	if (!net.room_code().empty())
		rows.push_back({.text = fill("[초대 코드]  %s", net.room_code()), .value = "복사", .press = [&desk, &net] {
			desk.ui.window.set_clipboard(net.invitation());
			desk.toast("복사했어! 친구에게 붙여넣기 해 줘");
		}});
	else if (net.role() == Net::Host)
		for (auto& address : net.my_join_addresses()) rows.push_back(Rows::note(fill("친구가 적을 주소: %s", address)));

	rows.push_back(Rows::heading("같이 있는 사람"));
	rows.push_back(Rows::note(fill("%s  Lv.%d (나)", desk.game.player.state.name, desk.game.player.state.level)));
	for (auto& peer : net.peers) rows.push_back(Rows::note(fill("%s  Lv.%d%s", peer.name, peer.score.level, peer.id == HOST ? " (방장)" : "")));
	rows.push_back({.text = "[방에서 나가기]  혼자 하기로 돌아간다", .press = [&desk, &net] {
		net.leave();
		desk.toast("방에서 나왔어. 이제 혼자 한다.");
		desk.windows.open(room_window(desk));
	}});
	return rows;
}

}  // namespace

Page room_window(const Desk& desk) {
	const bool web = desk.game.platform.is_web();
	return {
		.title = "친구 방",
		.field = !desk.net.alone() ? "" : web ? "친구의 초대 코드 (ABC234)" : "친구의 초대 코드 (ABC234) 나 주소 (192.168.0.5)",
		.rows  = [&desk](const Page::Asked& asked) { return desk.net.alone() ? ways_in(desk, asked.text) : in_room(desk); },
	};
}
