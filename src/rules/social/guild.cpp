#include "rules/social/guild.h"
#include <algorithm>

namespace {

Texts without(Texts list, std::string_view who) {
	std::erase(list, who);
	return list;
}

// Names that came from another player.
Texts cleaned(const Texts& members) {
	Texts clean;
	for (const std::string& member : members) {
		const std::string name = trim(member);
		if (!name.empty() && length(name) <= 2 * Guild::MAX_NAME) add_once(clean, name);
	}
	return clean;
}

// Levels and experience come from saves and from other players: nothing that overflows, nothing to count up for seconds.
GuildRecord within_bounds(GuildRecord guild) {
	guild.level = std::clamp(guild.level, 1, 1'000'000);
	guild.exp = std::clamp<int64_t>(guild.exp, 0, 1'000'000'000);
	return guild;
}

Result full() { return refuse("길드가 꽉 찼어(%d명).", Guild::MAX_MEMBERS); }

}  // namespace

bool Guild::is_member(std::string_view who) const { return has_guild() && holds(_guild.members, who); }

Guild::Named Guild::check_name(std::string_view raw) const {
	const std::string name = trim(raw);
	if (name.empty()) return {refuse("길드 이름을 적어야지.")};
	if (length(name) > MAX_NAME) return {refuse("길드 이름은 %d 글자까지야.", MAX_NAME)};
	if (mask(name) != name) return {refuse("그런 말은 길드 이름으로 쓸 수 없어.")};
	return {ok(), name};
}

Guild::Named Guild::create(std::string_view raw, const std::string& leader) {
	if (has_guild()) return {refuse("이미 길드가 있어. 나가야 새로 만들 수 있어.")};
	Named named = check_name(raw);
	if (!named) return named;
	_guild = {named.name, leader, {leader}};
	changed();
	return named;
}

Guild::Named Guild::join(const GuildRecord& info, const std::string& me) {
	const std::string name = trim(info.name);
	if (has_guild()) return {refuse("이미 길드가 있어. 먼저 나가야 해.")};
	if (name.empty()) return {refuse("그런 길드가 없어.")};
	if (length(name) > MAX_NAME) return {refuse("길드 이름이 이상해.")};
	Texts members = cleaned(info.members);
	add_once(members, me);
	if (members.size() > MAX_MEMBERS) return {full()};
	_guild = within_bounds({name, info.leader, members, info.level, info.exp, cut(info.notice, 0, MAX_NOTICE)});
	changed();
	return {ok(), name};
}

Result Guild::add_member(const std::string& who) {
	if (!has_guild()) return refuse("길드가 없어.");
	if (is_member(who)) return refuse("이미 우리 길드원이야.");
	if (_guild.members.size() >= MAX_MEMBERS) return full();
	_guild.members.push_back(who);
	changed();
	return ok();
}

Result Guild::remove_member(std::string_view who) {
	if (!has_guild()) return refuse("길드가 없어.");
	if (!is_member(who)) return refuse("우리 길드원이 아니야.");
	_guild.members = without(_guild.members, who);
	changed();
	return ok();
}

Guild::Left Guild::leave(const std::string& me) {
	if (!has_guild()) return {refuse("나갈 길드가 없어.")};
	Left left{ok(), _guild.name, me, _guild.leader, without(_guild.members, me)};
	if (left.leader == me) left.leader = left.members.empty() ? "" : left.members.front();
	reset();
	return left;
}

Guild::Gained Guild::add_exp(int64_t amount) {
	if (!has_guild() || amount <= 0) return {};
	const int before = _guild.level;
	_guild.exp += std::min<int64_t>(amount, 1'000'000'000);
	while (_guild.exp >= exp_to_next()) {
		_guild.exp -= exp_to_next();
		++_guild.level;
	}
	if (_guild.level > before) changed();
	return {true, _guild.level > before, _guild.level};
}

void Guild::set_notice(std::string_view text) {
	_guild.notice = cut(mask(trim(text)), 0, MAX_NOTICE);
	changed();
}

Guild::Named Guild::say(const std::string& who, std::string_view text) {
	if (!has_guild()) return {refuse("길드가 없어. L 을 눌러 길드를 만들어 봐.")};
	const std::string said = mask(trim(text));
	if (said.empty()) return {refuse("할 말을 적어야지.")};
	guild_said(who, said);
	return {ok(), said};
}

Guild::Synced Guild::apply_sync(const News& news, const std::string& me) {
	if (!has_guild()) return {refuse("길드가 없어.")};
	if (news.name != _guild.name) return {refuse("우리 길드 소식이 아니야.")};
	if (!news.members) return {refuse("명단이 이상해.")};
	const Texts members = cleaned(*news.members);
	if (!holds(members, me)) {
		reset();
		return {ok(), true, news.name};
	}
	_guild.members = members;
	if (news.leader) _guild.leader = *news.leader;
	if (news.notice) _guild.notice = cut(*news.notice, 0, MAX_NOTICE);
	changed();
	return {ok(), false, news.name};
}

void Guild::from_save(const GuildRecord& saved) {
	_guild = saved.name.empty() ? GuildRecord{} : within_bounds(saved);
	changed();
}
