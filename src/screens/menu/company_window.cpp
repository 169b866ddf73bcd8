// What one can do with whoever stands near: fight, hunt, give, invite, wave.
#include "engine/ui/widgets.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "rules/social/guild.h"
#include "rules/social/party.h"
#include "rules/social/social.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"

namespace {

constexpr double NEAR = 6;  // m

// Done in the world, where one wants to see it.
std::function<void()> outside(const Desk& desk, std::function<void()> act) {
	return [&desk, act = std::move(act)] {
		desk.windows.close();
		act();
	};
}

void friend_rows(const Desk& desk, const Surroundings::Friend& one, Rows::List& rows) {
	const Game& game = desk.game;
	const int   id   = one.id;
	rows.push_back(Rows::heading(fill("%s  Lv.%d", one.name, one.level)));
	if (!game.party.is_member(id)) rows.push_back({.text = "[같이 사냥] 같은 몬스터를 같이 때리기", .press = [&desk, id] { desk.wishes.party_invite_requested(id); }});
	if (game.guild.has_guild() && !game.guild.is_member(one.own_name)) rows.push_back({.text = "[길드] 우리 길드에 초대하기", .press = [&desk, id] { desk.wishes.guild_invite_requested(id); }});
	rows.push_back(Rows::to(desk, "[선물] 가방에서 골라 주기", bag_window));
}

}  // namespace

Page company_window(const Desk& desk) {
	return {
		.title = "같이 놀기",
		.build = [&desk](Element& room) {
			room.add<Label>(std::string(desk.game.platform.hint("몸짓 (4)", "몸짓")), UiStyle::text(Tok::BODY, Tok::INK_TITLE));
			auto& gestures = room.add<Grid>(4, Vec2{4, 4});
			for (int number = 0; number < Social::EMOTE_COUNT; number++)
				gestures.add<Button>(Social::EMOTES[number], outside(desk, [&desk, number] { desk.wishes.emote_requested(number); }), UiStyle::button(Tok::BODY, {0, Tok::TOUCH_MIN})).grow = true;
		},
		.rows = [&desk](const Page::Asked&) {
			const auto& friends = desk.surroundings.friends;
			const Platform& hand = desk.game.platform;
			Rows::List  rows;
			if (!friends.empty() && friends.front().away <= NEAR) friend_rows(desk, friends.front(), rows);
			rows.push_back({.text = std::string(hand.hint("[결투] 곁에 있는 사람에게 신청하기 (P)", "[결투] 곁에 있는 사람에게 신청하기")), .press = outside(desk, [&desk] { desk.wishes.duel_requested(); })});
			rows.push_back({.text = std::string(hand.hint("[신호] 빛기둥으로 여기를 알리기 (5)", "[신호] 빛기둥으로 여기를 알리기")), .press = outside(desk, [&desk] { desk.wishes.ping_requested(); })});
			return rows;
		},
	};
}
