#include "world/social/guild_scene.h"

#include "core/text.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/social/prompt.h"
#include "world/stage.h"

GuildScene::GuildScene(Stage& stage) : _stage(stage) {
	Wishes& wishes = _stage.wishes;
	wishes.guild_create_requested.connect(*this, [this](std::string name) { found(name); });
	wishes.guild_leave_requested.connect(*this, [this] { leave(); });
	wishes.guild_notice_requested.connect(*this, [this](std::string text) { set_notice(text); });
	wishes.guild_removal_requested.connect(*this, [this](std::string who) { put_out(who); });
	wishes.guild_invite_requested.connect(*this, [this](int64_t peer) { invite(int(peer)); });

	Net& net = _stage.net;
	net.calls.guild.heard.connect(*this, [this](PeerId from, std::string what, GuildCard card) { hear(from, what, card.record); });
	net.guild_said.connect(*this, [this](PeerId, std::string name, std::string text) { _stage.game.chat.hear({"[길드] " + name, text}); });
	net.left.connect(*this, [this](PeerId id, std::string) {
		_invited.erase(id);
		_met.erase(id);
		_impostors.erase(id);
		if (id != _inviter) return;
		_inviter = 0;
		_stage.prompt.withdraw(*this);
	});
	net.joined.connect(*this, [this](PeerId) { meet(); });
	net.introduced_again.connect(*this, [this](PeerId) { meet(); });

	Guild& guild = _stage.game.guild;
	guild.guild_said.connect(*this, [this](std::string who, std::string text) { _stage.game.chat.hear({"[길드] " + who, text}); });
}

Texts GuildScene::here() const {
	Texts names;
	for (const Peer& peer : _stage.net.peers)
		if (peer.guild == _stage.game.guild.record().name) names.push_back(peer.own_name);
	return names;
}

// When members of the guild meet, they send each other what they know about it.
void GuildScene::meet() {
	const GuildRecord& ours = _stage.game.guild.record();
	if (std::exchange(_met_as, ours.name) != ours.name) _met.clear();
	for (const Peer& peer : _stage.net.peers) {
		if (ours.name.empty() || peer.guild != ours.name) _met.erase(peer.id);
		else if (_met.insert(peer.id).second) tell(peer.id, "sync", ours);
	}
}

void GuildScene::tell(int peer, const char* what, GuildRecord news) {
	const Peer* whom = _stage.net.peer(peer);
	if (!whom) return;
	news.seal = Guild::seal_for(whom->own_name, news.name, _stage.character().save_seed);
	_stage.net.tell(_stage.net.calls.guild, peer, what, GuildCard{std::move(news)});
}

void GuildScene::tell_all(const GuildRecord& news) {
	for (const Peer& peer : _stage.net.peers)
		if (peer.guild == news.name) tell(peer.id, "sync", news);
}

void GuildScene::show_window() { _stage.hud.windows.open(guild_window(_stage.hud.desk)); }

// ---- what the window asks for

void GuildScene::found(const std::string& name) {
	Guild&  guild  = _stage.game.guild;
	Wallet& wallet = _stage.game.player.wallet;
	if (const Result named = guild.check_name(name); !named) return _stage.toast(named.reason);
	if (wallet.gold < Guild::CREATE_COST) return _stage.toast(fill("골드가 모자라. 길드를 만들려면 %d골드가 필요해.", Guild::CREATE_COST));
	const Guild::Named made = guild.create(name, _stage.my_name());
	if (!made) return _stage.toast(made.reason);
	wallet.add(-Guild::CREATE_COST);
	_stage.toast(fill(_stage.game.platform.hint("길드 [%s]를 만들었다! L을 눌러 친구를 초대해 봐.", "길드 [%s]를 만들었다! [더보기]▸[길드]를 눌러 친구를 초대해 봐."), made.name));
	show_window();
}

void GuildScene::leave() {
	const Guild::Left left = _stage.game.guild.leave(_stage.my_name(), _stage.character().save_seed);
	if (!left) return _stage.toast(left.reason);
	tell_all(left.news);
	_stage.toast(fill("길드 [%s]에서 나왔다.", left.news.name));
	show_window();
}

void GuildScene::set_notice(const std::string& text) {
	Guild& guild = _stage.game.guild;
	if (!guild.is_leader(_stage.my_name())) return;
	guild.set_notice(text);
	tell_all(guild.record());
	_stage.toast("공지를 바꿨어.");
	show_window();
}

void GuildScene::put_out(const std::string& who) {
	Guild& guild = _stage.game.guild;
	if (!guild.is_leader(_stage.my_name()) || who == _stage.my_name()) return;
	if (const Result out = guild.remove_member(who); !out) return _stage.toast(out.reason);
	tell_all(guild.record());
	_stage.toast(fill("%s를 길드에서 내보냈어.", who));
	show_window();  // anew: else the next member would stand under a hand that presses twice
}

void GuildScene::invite(int peer) {
	const Guild& guild = _stage.game.guild;
	if (!guild.has_guild()) return _stage.toast("먼저 길드를 만들어야 초대할 수 있어.");
	if (guild.record().members.size() >= Guild::MAX_MEMBERS) return _stage.toast(fill("길드가 꽉 찼어(%d명).", Guild::MAX_MEMBERS));
	if (const Peer* whom = _stage.net.peer(peer); whom && !guild.is_leader(_stage.my_name()) && holds(guild.record().removed, whom->own_name))
		return _stage.toast("길드장이 내보낸 친구야. 다시 부를 수 있는 건 길드장뿐이야.");
	_invited.insert(peer);
	tell(peer, "invite", guild.record());
	_stage.toast("초대장을 보냈다. 친구의 대답을 기다리는 중...");
}

void GuildScene::say(const std::string& text) {
	const Guild::Named said = _stage.game.guild.say(_stage.my_name(), cut(one_line(text), 0, Chat::MAX_LENGTH), _stage.game.platform.played_by());
	if (!said) return _stage.toast(said.reason);
	_stage.net.tell(_stage.net.calls.guild_chat, EVERYBODY, _stage.game.guild.record().name, said.name);
}

// ---- what others tell

void GuildScene::hear(int from, const std::string& what, const GuildRecord& record) {
	Guild&      guild = _stage.game.guild;
	const Peer* peer  = _stage.net.peer(from);
	if (!peer) return;
	if (what == "invite") return be_invited(from, record);
	if (what == "accept" && _invited.erase(from)) {
		if (guild.is_leader(peer->own_name)) guild.forget_seal();  // they have lost the guild, and perhaps begun a new character of the same name
		if (!guild.add_member(peer->own_name)) return;
		_stage.toast(fill("%s 님이 우리 길드에 들어왔다!", peer->name));
		tell_all(guild.record());
	} else if (what == "decline" && _invited.erase(from)) {
		_stage.toast(fill("%s 님이 길드 초대를 거절했다.", peer->name));
	} else if (what == "sync") {
		const std::string   me    = _stage.my_name();
		const Guild::Synced heard = guild.apply_sync(record, peer->own_name, me, here());
		if (heard.told_to_go) return _stage.toast(fill("길드 [%s]에서 나가게 됐어.", guild.leave(me, _stage.character().save_seed).news.name));
		if (heard.impostor && _impostors.insert(from).second)
			_stage.toast(fill("%s 님은 길드장과 이름만 같은 것 같아. 진짜라면, 길드에서 나갔다가 다시 초대받자.", peer->name));
		if (!guild.is_leader(me)) return;
		if (heard.changed) tell_all(guild.record());  // only the leader's list can remove members, so it must be sent
		else if (record.leader == me && holds(guild.record().removed, peer->own_name)) tell(from, "sync", guild.record());  // our first word may only have brought the seal
	}
}

void GuildScene::be_invited(int from, GuildRecord record) {
	if (from == _inviter) return;  // asked again, before the answer
	if (_stage.net.peer(from)->own_name != record.leader) record.seal.clear();  // not the leader's: theirs is still to come
	auto answer = [this](int to, const char* what) { _stage.net.tell(_stage.net.calls.guild, to, what, GuildCard{}); };
	if (_stage.game.guild.has_guild() || _inviter) return answer(from, "decline");
	_inviter = from;
	_stage.prompt.ask(*this, {.rank = Prompt::Invitation, .text = fill("길드 [%s] 초대!", cut(trim(record.name), 0, Guild::MAX_NAME)), .yes = "들어가기", .no = "안 하기"},
	                  [this, record, answer](bool yes) {
		const int inviter = std::exchange(_inviter, 0);
		if (!yes) {
			answer(inviter, "decline");
			return _stage.toast("길드 초대를 거절했다.");
		}
		const Guild::Named joined = _stage.game.guild.join(record, _stage.my_name());
		answer(inviter, joined ? "accept" : "decline");
		if (!joined) return _stage.toast(joined.reason);
		_stage.toast(fill("길드 [%s]에 들어왔다! 채팅에서 #을 붙이면 길드끼리만 이야기해.", joined.name));
	});
}
