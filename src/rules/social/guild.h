// The guild to which the character may belong. There is no server: every member has a copy of the guild's record.
//
// Anybody can give themselves the leader's name. So members know their leader by a seal:
// - Each game seals what it tells other members (`seal_for`). The same character always makes the same seal, on every machine
//   and after loading an older save; and each member gets a seal of their own. That keeps strangers out, but not changed games:
//   a member's can try all seeds, which have only 31 bits, until one makes the known seal, and a host's can read the seals on
//   their way from guest to guest.
// - A member keeps the seal of the first word that comes in the leader's name, mostly that of their invitation. Later words in
//   that name count only with the same seal.
// - It is forgotten when somebody else becomes the leader, or when the player asks somebody of the leader's name into the guild:
//   then the next word leaves a new one.
// - A leader who leaves the guild gives away all their seals as a farewell. With these, members who were there prove to those who
//   were not that the leader has left, and who leads now.
// - Who has kept a wrong one no longer hears the true leader. They leave the guild, and let themselves be invited again.
#pragma once
#include "core/result.h"
#include "core/signal.h"
#include "rules/character/character_state.h"
#include "rules/settings/platform.h"

class Guild : public Tracked {
public:
	static constexpr int CREATE_COST = 500;  // gold
	static constexpr int MAX_NAME = 12, MAX_NOTICE = 40, MAX_MEMBERS = 20, EXP_PER_LEVEL = 50;
	static constexpr int MAX_LEVEL = 100;  // 250,000 kills
	static constexpr size_t SEAL = 32;     // letters

	struct Named : Result { std::string name; };
	struct Left : Result { GuildRecord news; };  // what the others need to know
	struct Synced : Result { bool changed = false, told_to_go = false, impostor = false; };
	struct Gained { bool ok = false, leveled = false; int level = 1; };

	// Replaces words that don't belong in a chat. Whoever has the filter sets this function.
	std::function<std::string(const std::string&)> mask = [](const std::string& text) { return text; };

	Signal<> changed;
	Signal<std::string, std::string> guild_said;  // who, what

	const GuildRecord& record() const { return _guild; }
	bool    has_guild() const { return !_guild.name.empty(); }
	int     level() const { return has_guild() ? _guild.level : 1; }
	int64_t exp_to_next() const { return int64_t{level()} * EXP_PER_LEVEL; }
	bool    is_leader(std::string_view who) const { return has_guild() && _guild.leader == who; }
	bool    is_member(std::string_view who) const;

	int    bonus_atk() const { return level() - 1; }
	int    bonus_hp() const { return 5 * (level() - 1); }
	double bonus_exp() const { return std::min(0.3, 0.02 * (level() - 1)); }

	static std::string suggest(const std::string& leader);  // a name: "가람과 친구들"
	Named  check_name(std::string_view raw) const;
	Named  create(std::string_view raw, const std::string& leader);  // the caller must take the gold
	Named  join(const GuildRecord& info, const std::string& me);
	Result add_member(const std::string& who);
	Result remove_member(const std::string& who);  // only for the leader
	Left   leave(const std::string& me, int64_t save_seed);
	Gained add_exp(int64_t amount);
	void   set_notice(std::string_view text);
	Named  say(const std::string& who, std::string_view text, PlayedBy by = PlayedBy::Keys);  // `name` holds what was said
	// Takes over what another member's record says. The leader's record adds members, and takes out those who have left or
	// were removed. Any other member's record adds only players who are here, and takes out only its sender. `from`: the
	// sender's own name; `here`: the players in the room whose own records name this guild, the sender among them. The caller
	// lets the player `leave` when they are `told_to_go`; the word that brings the seal can't do that yet.
	Synced apply_sync(const GuildRecord& news, const std::string& from, const std::string& me, const Texts& here);
	static std::string seal_for(const std::string& member, const std::string& guild, int64_t save_seed);  // `save_seed`: the speaker's
	void forget_seal() { _guild.seal.clear(); }

	void from_save(const GuildRecord& saved);
	void reset() { from_save({}); }

private:
	GuildRecord _guild;
};
