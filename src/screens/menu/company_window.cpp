// Playing together: how friends meet, who is there, and what one can do with them.
#include "core/text.h"
#include "engine/ui/ui.h"
#include "engine/ui/widgets.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "rules/social/guild.h"
#include "rules/social/party.h"
#include "rules/social/social.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

namespace {

constexpr double NEAR = 6;  // m at which a friend is near enough for a duel

// Closes the window and then does it, because the player wants to see it in the world.
std::function<void()> outside(const Desk& desk, std::function<void()> act) {
	return [&desk, act = std::move(act)] {
		desk.windows.close();
		act();
	};
}

// ---- alone

// Makes the window anew, because only players who are alone need the field for a room's code.
void enter(const Desk& desk, const Net::Room& room, const std::string& news) {
	desk.toast(room ? news : room.reason);
	if (room) desk.windows.open(company_window(desk));
}

void ways_in(const Desk& desk, const std::string& typed, Rows::List& rows) {
	Net& net = desk.net;
	rows.push_back({.text = "[친구 방 들어가기]  위 칸에 적은 방으로 간다", .press = [&desk, &net, typed] {
		enter(desk, contains(typed, ".") ? net.join_game(typed) : net.join_online(typed), "친구 방에 들어가는 중…");
	}, .takes_enter = true});
	rows.push_back(Rows::note("아니면 내가 방을 연다. 친구가 지금 이 마을로 들어온다."));
	rows.push_back({.text = "[인터넷 방 만들기]  초대 코드로 어디서나 만난다", .press = [&desk, &net] {
		const Net::Room room = net.host_online();
		enter(desk, room, fill("인터넷 방을 열었다. 초대 코드는 %s", room.code));
	}});
	if (desk.game.platform.is_web()) return;
	rows.push_back({.text = "[같은 와이파이 방 만들기]  집 안에서 주소로 만난다", .press = [&desk, &net] {
		const Net::Room room = net.host_game();
		enter(desk, room, fill("방을 열었다. 친구에게 이 주소를 알려 주자 → %s", room.address));
	}});
}

// ---- with friends

using Friend = Surroundings::Friend;

std::string name_of(const Friend& one) { return fill("%s  Lv.%d%s", one.name, one.level, one.id == HOST ? " (방장)" : ""); }
std::string way_to(const Friend& one) { return one.away <= NEAR ? "바로 곁" : fill("%dm", one.away); }

void guild_row(const Desk& desk, const Friend& one, Rows::List& rows) {
	const Guild& guild = desk.game.guild;
	if (guild.has_guild() && guild.is_member(one.own_name)) return;
	if (!one.guild.empty())
		rows.push_back({.state = Page::Row::Off, .text = fill(guild.has_guild() ? "[길드] %s 길드원이라 초대할 수 없다" : "[길드] %s 길드원이다. 초대해 달라고 하자", one.guild)});
	else if (guild.has_guild())
		rows.push_back({.text = "[길드] 우리 길드에 초대하기", .press = [&desk, id = one.id] { desk.wishes.guild_invite_requested(id); }});
	else
		rows.push_back(Rows::to(desk, "[길드] 같이 길드 만들기", guild_window));
}

void together_with(const Desk& desk, const Friend& one, Rows::List& rows) {
	const Game& game = desk.game;
	const int   id   = one.id;
	rows.push_back({.state = Page::Row::Note, .text = name_of(one), .value = way_to(one), .colour = Tok::INK_TITLE});
	if (one.away <= NEAR)
		rows.push_back({.text = "[결투] 한판 붙자고 하기" + game.platform.hint(" (P)", "", ""), .press = outside(desk, [&desk, id] { desk.wishes.duel_requested(id); })});
	else
		rows.push_back({.text = "[찾아가기] 어디 있는지 화살표로 보기", .press = outside(desk, [&desk, id, name = one.name] {
			if (const Peer* peer = desk.net.peer(id)) guide_to(desk, {.name = name, .at = {peer->now.at.x, peer->now.at.z}, .peer = id});
		})});
	if (game.party.is_member(id)) rows.push_back({.text = "[같이 사냥 그만하기]", .press = [&desk, id] { desk.wishes.party_leave_requested(id); }});
	else rows.push_back({.text = "[같이 사냥] 같은 몬스터를 같이 때리기", .press = [&desk, id] { desk.wishes.party_invite_requested(id); }});
	rows.push_back(Rows::to(desk, "[선물] 가방에서 골라 주기", [id](const Desk& desk) { return present_window(desk, id); }));
	guild_row(desk, one, rows);
}

Page friend_window(const Desk& desk, int id) {
	return {.title = "같이 놀기", .rows = [&desk, id](const Page::Asked&) {
		Rows::List  rows;
		const auto& friends = desk.surroundings.friends;
		auto        one     = std::find_if(friends.begin(), friends.end(), [id](auto& each) { return each.id == id; });
		if (one == friends.end()) rows.push_back(Rows::note("그 친구가 지금 없어.", Tok::INK_SUB));
		else together_with(desk, *one, rows);
		rows.push_back(Rows::back(desk, company_window));
		return rows;
	}};
}

void friends(const Desk& desk, Rows::List& rows) {
	const auto& all = desk.surroundings.friends;
	if (all.empty()) return rows.push_back(Rows::note("아직 아무도 안 왔다. 친구에게 아래를 알려 주자.", Tok::INK_SUB));
	together_with(desk, all.front(), rows);  // the nearest
	if (all.size() > 1) rows.push_back(Rows::heading("다른 친구"));
	for (size_t i = 1; i < all.size(); i++)
		rows.push_back({.text = name_of(all[i]), .value = way_to(all[i]), .press = [&desk, id = all[i].id] { desk.windows.open(friend_window(desk, id)); }});
}

void room(const Desk& desk, Rows::List& rows) {
	Net& net = desk.net;
	rows.push_back({.state = Page::Row::Note, .text = "이 방", .value = net.connected() ? fill("%d명", net.player_count()) : "길을 찾는 중…", .colour = Tok::INK_TITLE});
	if (!net.room_code().empty())
		rows.push_back({.text = fill("[초대 코드]  %s", net.room_code()), .value = "복사", .press = [&desk, &net] {
			desk.ui.window.set_clipboard(net.invitation());
			desk.toast("복사했어! 친구에게 붙여넣기 해 줘");
		}});
	else if (net.role() == Net::Host)
		for (auto& address : net.my_join_addresses()) rows.push_back(Rows::note(fill("친구가 적을 주소: %s", address)));
	rows.push_back({.text = "[방에서 나가기]  혼자 하기로 돌아간다", .press = [&desk, &net] {
		net.leave();
		desk.toast("방에서 나왔어. 이제 혼자 한다.");
		desk.windows.open(company_window(desk));
	}});
}

void gestures(const Desk& desk, Element& above_rows) {
	auto& all = above_rows.add<Grid>(Social::EMOTE_COUNT, Vec2{4, 4});
	all.folds = true;
	for (int number = 0; number < Social::EMOTE_COUNT; number++) {
		ButtonStyle style   = UiStyle::button(Tok::BODY, {0, 34});
		style.normal.margin = {4, 6};
		all.add<Button>(Social::EMOTES[number], outside(desk, [&desk, number] { desk.wishes.emote_requested(number); }), style).grow = true;
	}
}

}  // namespace

Page company_window(const Desk& desk) {
	if (desk.net.alone()) return {
		.title = "같이 놀기",
		.field = desk.game.platform.is_web() ? "친구의 초대 코드 (ABC234)" : "친구의 초대 코드 (ABC234)나 주소 (192.168.0.5)",
		.rows  = [&desk](const Page::Asked& asked) {
			Rows::List rows;
			ways_in(desk, asked.text, rows);
			return rows;
		},
	};
	return {
		.title = "같이 놀기",
		.build = [&desk](Element& above_rows) { gestures(desk, above_rows); },
		.rows  = [&desk](const Page::Asked&) {
			Rows::List rows;
			if (desk.net.alone()) return rows = {Rows::note("방이 닫혔다. 이제 혼자 한다."), Rows::to(desk, "[친구 방] 다시 만나기", company_window)};
			friends(desk, rows);
			rows.push_back({.text = "[신호] 빛기둥으로 여기를 알리기" + desk.game.platform.hint(" (5)", "", ""),
			                .press = outside(desk, [&desk] { desk.wishes.ping_requested(); })});
			room(desk, rows);
			return rows;
		},
	};
}
