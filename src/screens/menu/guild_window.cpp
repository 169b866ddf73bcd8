// The player's guild, and the other players in the room: hunting together, inviting, leaving.
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/social/guild.h"
#include "rules/social/party.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

namespace {

void found(const Desk& desk, const Page::Asked& asked, Rows::List& rows) {
	rows.push_back(Rows::note(fill("길드는 친구들끼리 만드는 모임이야.\n만들려면 %d골드가 든다. 이름은 %d글자까지.", Guild::CREATE_COST, Guild::MAX_NAME)));
	rows.push_back({.text = fill("[길드 만들기] — %d골드", Guild::CREATE_COST), .press = [&desk, name = asked.text] { desk.wishes.guild_create_requested(name); }, .takes_enter = true});
}

void members(const Desk& desk, Rows::List& rows) {
	const Guild&       guild = desk.game.guild;
	const std::string& me    = desk.game.player.state.name;
	rows.push_back(Rows::note(fill("── 길드원 (%d명) ──", guild.record().members.size())));
	for (auto& name : guild.record().members) {
		if (name == me || !guild.is_leader(me))
			rows.push_back(Rows::note(fill("  · %s%s%s", name, guild.is_leader(name) ? " ★" : "", name == me ? "  (나)" : "")));
		else rows.push_back({.text = fill("  · %s   [내보내기]", name), .press = [&desk, name] {
			desk.windows.confirm(fill("%s를 길드에서 정말 내보낼까?", name), "내보내기", [&desk, name] { desk.wishes.guild_removal_requested(name); });
		}});
	}
}

void club(const Desk& desk, const Page::Asked& asked, Rows::List& rows) {
	const Guild&       guild  = desk.game.guild;
	const GuildRecord& record = guild.record();
	rows.push_back(Rows::heading(fill("%s   (Lv.%d  기여도 %d/%d)", record.name, guild.level(), record.exp, guild.exp_to_next())));
	rows.push_back(Rows::note("길드장: " + (record.leader.empty() ? "?" : record.leader)));
	rows.push_back(Rows::note(fill("길드 힘: 공격 +%d · 최대HP +%d · 경험치 +%d%%", guild.bonus_atk(), guild.bonus_hp(), round_half_away(guild.bonus_exp() * 100))));
	rows.push_back(Rows::note("공지: " + (record.notice.empty() ? "(아직 없어)" : record.notice)));
	if (guild.is_leader(desk.game.player.state.name))
		rows.push_back({.text = "[공지 바꾸기]", .press = [&desk, text = asked.text] { desk.wishes.guild_notice_requested(text); }, .takes_enter = true});
	rows.push_back(Rows::note(desk.game.platform.hint("길드끼리만 이야기하려면 채팅(T)에서 앞에 #을 붙여 쓰면 돼.  예) #모여라",
	                                                  "길드끼리만 이야기하려면 [채팅]에서 앞에 #을 붙여 쓰면 돼.  예) #모여라"), Tok::INK_SUB));
	members(desk, rows);
}

void company(const Desk& desk, Rows::List& rows) {
	const Game& game = desk.game;
	rows.push_back(Rows::note("── 같이 접속한 친구 ──"));
	if (desk.surroundings.friends.empty()) rows.push_back(Rows::note("  지금 같이 하는 친구가 없어.", Tok::INK_SUB));
	for (auto& one : desk.surroundings.friends) {
		Page::Row row{.text = "[같이 사냥] " + one.name, .press = [&desk, id = one.id] { desk.wishes.party_invite_requested(id); }};
		if (game.party.is_member(one.id)) row = {.text = fill("[같이 사냥 그만하기] %s", one.name), .press = [&desk, id = one.id] { desk.wishes.party_leave_requested(id); }};
		if (game.guild.has_guild() && one.guild.empty())
			row.beside.push_back({.text = "길드에 초대", .press = [&desk, id = one.id] { desk.wishes.guild_invite_requested(id); }});
		rows.push_back(std::move(row));
	}
}

}  // namespace

Page guild_window(const Desk& desk) {
	const Guild& guild  = desk.game.guild;
	const bool   leader = guild.has_guild() && guild.is_leader(desk.game.player.state.name);
	std::string  field  = fill("길드 이름을 적어 봐 (%d글자까지)", Guild::MAX_NAME);
	std::string  typed  = desk.game.platform.pad ? Guild::suggest(desk.game.player.state.name) : "";  // a gamepad can't write
	if (guild.has_guild()) {
		field = leader ? fill("길드원에게 남길 말 (%d글자까지)", Guild::MAX_NOTICE) : "";
		typed = leader ? guild.record().notice : "";
	}
	return {
		.title   = "길드" + desk.game.platform.hint(" (L)", "", ""),
		.field   = field,
		.typed   = typed,
		.longest = guild.has_guild() ? Guild::MAX_NOTICE : Guild::MAX_NAME,
		.rows    = [&desk](const Page::Asked& asked) {
			const bool member = desk.game.guild.has_guild();
			Rows::List rows;
			member ? club(desk, asked, rows) : found(desk, asked, rows);
			if (member || !desk.surroundings.friends.empty()) company(desk, rows);
			if (member) rows.push_back({.text = "[길드에서 나가기]", .press = [&desk] {
				desk.windows.confirm(fill("길드 [%s]에서 정말 나갈까?", desk.game.guild.record().name), "길드에서 나가기", [&desk] { desk.wishes.guild_leave_requested(); });
			}});
			return rows;
		},
	};
}
