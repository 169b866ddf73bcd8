#include "rules/social/guild.h"

#include "core/sha256.h"

#include <algorithm>

namespace {

Texts without(Texts list, std::string_view who) {
	std::erase(list, who);
	return list;
}

// Cleans names that another player's game has sent.
Texts cleaned(const Texts& members) {
	Texts clean;
	for (const std::string& member : members) {
		const std::string name = trim(member);
		if (!name.empty() && length(name) <= 2 * Guild::MAX_NAME) add_once(clean, name);
	}
	return clean;
}

void keep_last(Texts& list, size_t count) {
	if (list.size() > count) list.erase(list.begin(), list.end() - std::ptrdiff_t(count));
}

// Cuts a record to sane limits. It comes from a save or from another player, and could otherwise cause overflows, give
// members huge levels or fill the memory.
GuildRecord within_bounds(GuildRecord guild) {
	guild.name    = cut(trim(guild.name), 0, Guild::MAX_NAME);
	guild.leader  = cut(trim(guild.leader), 0, 2 * Guild::MAX_NAME);
	guild.notice  = cut(guild.notice, 0, Guild::MAX_NOTICE);
	guild.members = cleaned(guild.members);
	if (guild.members.size() > Guild::MAX_MEMBERS) guild.members.resize(Guild::MAX_MEMBERS);
	for (Texts* out : {&guild.gone, &guild.removed}) {
		*out = cleaned(*out);
		keep_last(*out, 2 * Guild::MAX_MEMBERS);
	}
	for (std::string& seal : guild.farewells) seal = cut(seal, 0, Guild::SEAL);
	keep_last(guild.farewells, 2 * Guild::MAX_MEMBERS);
	guild.seal  = cut(guild.seal, 0, Guild::SEAL);
	guild.level = std::clamp(guild.level, 1, Guild::MAX_LEVEL);
	guild.exp   = std::clamp<int64_t>(guild.exp, 0, int64_t{guild.level} * Guild::EXP_PER_LEVEL);
	return guild;
}

Result full() { return refuse("길드가 꽉 찼어(%d명).", Guild::MAX_MEMBERS); }

}  // namespace

bool Guild::is_member(std::string_view who) const { return has_guild() && holds(_guild.members, who); }

Guild::Named Guild::check_name(std::string_view raw) const {
	const std::string name = trim(as_seen(raw));
	if (name.empty()) return {refuse("길드 이름을 적어야지.")};
	if (length(name) > MAX_NAME) return {refuse("길드 이름은 %d 글자까지야.", MAX_NAME)};
	if (mask(name) != name) return {refuse("그런 말은 길드 이름으로 쓸 수 없어.")};
	return {ok(), name};
}

std::string Guild::suggest(const std::string& leader) {
	if (leader.empty()) return "";
	const std::string friends = fill("%s와 친구들", leader);
	return length(friends) <= MAX_NAME ? friends : trim(cut(leader, 0, MAX_NAME - 1)) + "단";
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
	_guild         = within_bounds(info);
	_guild.notice  = mask(_guild.notice);
	_guild.members = members;
	changed();
	return {ok(), name};
}

Result Guild::add_member(const std::string& who) {
	if (!has_guild()) return refuse("길드가 없어.");
	if (is_member(who)) return refuse("이미 우리 길드원이야.");
	if (_guild.members.size() >= MAX_MEMBERS) return full();
	_guild.members.push_back(who);
	std::erase(_guild.gone, who);
	std::erase(_guild.removed, who);
	changed();
	return ok();
}

Result Guild::remove_member(const std::string& who) {
	if (!has_guild()) return refuse("길드가 없어.");
	if (!is_member(who)) return refuse("우리 길드원이 아니야.");
	_guild.members = without(_guild.members, who);
	add_once(_guild.removed, who);
	_guild = within_bounds(_guild);
	changed();
	return ok();
}

Guild::Left Guild::leave(const std::string& me, int64_t save_seed) {
	if (!has_guild()) return {refuse("나갈 길드가 없어.")};
	Left left{ok(), _guild};
	left.news.members = without(_guild.members, me);
	if (left.news.leader == me) {
		left.news.leader = left.news.members.empty() ? "" : left.news.members.front();
		for (const std::string& member : left.news.members) left.news.farewells.push_back(seal_for(member, _guild.name, save_seed));
	}
	left.news.gone.push_back(me);
	left.news = within_bounds(left.news);
	reset();
	return left;
}

Guild::Gained Guild::add_exp(int64_t amount) {
	if (!has_guild() || amount <= 0) return {};
	const int before = _guild.level;
	_guild.exp += std::min<int64_t>(amount, 1'000'000'000);
	while (_guild.exp >= exp_to_next() && _guild.level < MAX_LEVEL) {
		_guild.exp -= exp_to_next();
		++_guild.level;
	}
	_guild.exp = std::min(_guild.exp, exp_to_next());
	if (_guild.level > before) changed();
	return {true, _guild.level > before, _guild.level};
}

void Guild::set_notice(std::string_view text) {
	_guild.notice = cut(mask(trim(text)), 0, MAX_NOTICE);
	changed();
}

Guild::Named Guild::say(const std::string& who, std::string_view text, PlayedBy by) {
	if (!has_guild()) return {refuse("길드가 없어. %s 눌러 길드를 만들어 봐.", text_for(by, "L을", "[더보기]▸[길드]를"))};
	const std::string said = mask(trim(text));
	if (said.empty()) return {refuse("할 말을 적어야지.")};
	guild_said(who, said);
	return {ok(), said};
}

Guild::Synced Guild::apply_sync(const GuildRecord& raw, const std::string& from, const std::string& me, const Texts& here) {
	if (!has_guild()) return {refuse("길드가 없어.")};
	if (from == me) return {refuse("내 이름을 쓰는 다른 사람이야.")};
	const GuildRecord news = within_bounds(raw);
	if (news.name != _guild.name) return {refuse("우리 길드 소식이 아니야.")};
	// Two different guilds may have the same name. Then neither has the other's people as members, and news from it are
	// refused.
	if (!is_member(from) && !holds(news.members, me)) return {refuse("우리 길드원이 아니야.")};

	const bool sealed = !_guild.seal.empty();
	if (is_leader(from) && sealed && news.seal != _guild.seal) return {refuse("길드장의 이름을 쓰는 다른 사람이야."), false, false, true};
	const GuildRecord before = _guild;
	// Has the leader left the guild, just now or while we were away? Who has never heard them believes anybody, but not about themselves.
	const bool left = sealed ? holds(news.farewells, _guild.seal) : !is_leader(me) && holds(news.gone, _guild.leader);
	if (left && news.leader != _guild.leader && holds(news.members, news.leader)) {
		std::erase(_guild.members, _guild.leader);
		add_once(_guild.gone, _guild.leader);
		_guild.leader = news.leader;
		forget_seal();
	}
	const bool by_leader = is_leader(from) && news.leader == from;  // a successor who was away doesn't know yet that they lead
	if (by_leader && sealed && holds(news.removed, me)) return {ok(), false, true};
	if (by_leader) {
		for (const Texts* out : {&news.gone, &news.removed})
			std::erase_if(_guild.members, [&](const std::string& who) { return who != me && holds(*out, who); });
		_guild.gone    = news.gone;
		_guild.removed = news.removed;
		_guild.notice  = mask(news.notice);
		_guild.seal    = news.seal;
	} else if (holds(news.gone, from) && !holds(news.members, from)) {
		std::erase(_guild.members, from);
		add_once(_guild.gone, from);
	}
	for (const std::string& who : news.members) {
		if (_guild.members.size() >= MAX_MEMBERS) break;
		if (!by_leader && (!holds(here, who) || holds(_guild.removed, who))) continue;
		add_once(_guild.members, who);
		std::erase(_guild.gone, who);
	}
	for (const std::string& seal : news.farewells) add_once(_guild.farewells, seal);
	_guild = within_bounds(_guild);

	const bool news_to_us = _guild.members != before.members || _guild.leader != before.leader || _guild.notice != before.notice;
	if (news_to_us) changed();
	return {ok(), news_to_us};
}

std::string Guild::seal_for(const std::string& member, const std::string& guild, int64_t save_seed) {
	return sha256_hex(fill("%d|%s|%s", save_seed, guild, member)).substr(0, SEAL);
}

void Guild::from_save(const GuildRecord& saved) {
	_guild = saved.name.empty() ? GuildRecord{} : within_bounds(saved);
	changed();
}
