// Every message between players is a row here. After its name a row says who may send it, how it travels, what happens
// when it comes from a player whom we don't know yet, and which limits it keeps. A message that breaks its limits is cut
// or dropped before anybody hears it.
#pragma once
#include "core/signal.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "net/bounds.h"
#include "net/feat.h"
#include "net/guild_card.h"
#include "net/herd.h"
#include "net/packing.h"
#include "net/peers.h"
#include "rules/social/board.h"
#include "rules/social/chat.h"

#include <tuple>

enum Sender { Anybody, HostOnly };
// Reliable messages always arrive. Newest and Loose ones may get lost; of Newest, an older one never arrives after a newer
// one.
enum Way { Reliable, Newest, Loose };
enum Stranger { AskName, Ignore, Hear };  // what happens to messages from unknown players. AskName: not heard, but they are asked for their name

// The time that a sender must leave between two messages of one kind, so that nobody can keep others busy by repeating it.
struct Pause {
	double seconds = 0;
	bool   newest  = false;  // true: of those that came too early the last one is heard when the time is over; false: none of them
};

class AnyCall {
public:
	AnyCall(std::string_view name, Sender sender, Way way, Stranger stranger, Pause pause)
		: name(name), sender(sender), way(way), stranger(stranger), pause(pause) {}
	virtual ~AnyCall() = default;

	const std::string_view name;
	const Sender           sender;
	const Way              way;
	const Stranger         stranger;
	const Pause            pause;

	virtual std::string outline() const = 0;  // the types of what it carries
	virtual bool arrive(PeerId from, std::string_view bytes) = 0;  // false when the bytes don't fit the row or break its limits: then no listener is called
};

struct CallList {
	std::vector<AnyCall*> all;  // both sides count them in this order

	// The same in two games that understand each other.
	std::string fingerprint() const {
		std::string rows;
		for (const AnyCall* call : all) rows += fill("%s %d %s\n", call->name, call->sender, call->outline());
		return std::to_string(StableHash::fnv31(rows));
	}
};

template <class... Args>
class Call : public AnyCall {
public:
	using Tidy = bool (*)(Args&...);  // brings all within bounds; false drops the message

	Call(CallList& list, std::string_view name, Sender sender, Way way, Stranger stranger, Tidy tidy = nullptr, Pause pause = {})
		: AnyCall(name, sender, way, stranger, pause), _tidy(tidy) {
		list.all.push_back(this);
	}
	Call(const Call&) = delete;

	Signal<PeerId, Args...> heard;

	std::string bytes(const Args&... args) const {
		Packer packer;
		packer(args...);
		return std::move(packer.bytes);
	}

	std::string outline() const override {
		Outline outline;
		outline(Args{}...);
		return std::move(outline.letters);
	}

	bool arrive(PeerId from, std::string_view bytes) override {
		std::tuple<Args...> args;
		Unpacker reader(bytes);
		std::apply([&](auto&... each) { reader(each...); }, args);
		if (!reader.whole()) return false;
		if (_tidy && !std::apply([&](auto&... each) { return _tidy(each...); }, args)) return false;
		std::apply([&](auto&... each) { heard(from, each...); }, args);
		return true;
	}

private:
	Tidy _tidy;
};

// ---- bounds

template <size_t LETTERS>
bool cut_to(std::string& text) {
	text = short_text(text, LETTERS);
	return true;
}

template <class Struct>
bool tidied(Struct& value) {
	value.tidy();
	return true;
}

template <class... Args>
bool not_negative(Args&... args) {
	auto mend = [](auto& value) {
		if constexpr (std::is_arithmetic_v<std::remove_reference_t<decltype(value)>>) value = value < 0 ? 0 : value;
	};
	(mend(args), ...);
	return true;
}

bool fair_share(std::string& monster, double& mult, int64_t& sharers);
bool fair_lands(PackedLands& lands);
bool known_emote(int& emote);
bool fair_gift(int64_t& gift, std::string& item, int64_t& count);
bool within_world(double& x, double& z, int& kind);
bool guild_line(std::string& guild, std::string& text);
bool guild_news(std::string& what, GuildCard& card);

// ---- the messages

struct Calls : CallList {
	static constexpr Pause NEWS{0.4, true}, HOUSES{1, true};  // s

	// Who one is. The rows down to `kicked` must never change, neither their order nor what they carry: a host refuses games
	// whose other rows differ from its own, and with these rows it can tell them why.
	Call<>            who_are_you{*this, "who_are_you", Anybody,  Reliable, Hear, nullptr, {1}};
	Call<std::string> identity   {*this, "identity",    Anybody,  Reliable, Hear, cut_to<64>};  // to the host: "fingerprint/save"
	Call<Hello>       hello      {*this, "hello",       Anybody,  Reliable, Hear, tidied, NEWS};  // tells everybody about oneself; they answer with theirs
	Call<Hello>       hello_back {*this, "hello_back",  Anybody,  Reliable, Hear, tidied, NEWS};
	Call<Score>       score      {*this, "score",       Anybody,  Reliable, AskName, tidied, NEWS};
	Call<Snapshot>    snapshot   {*this, "snapshot",    Anybody,  Newest,   AskName, tidied};
	Call<PackedLands> lands      {*this, "lands",       Anybody,  Reliable, AskName, fair_lands, HOUSES};
	Call<PeerId>      gone       {*this, "gone",        HostOnly, Reliable, Hear};
	Call<std::string> kicked     {*this, "kicked",      HostOnly, Reliable, Hear, cut_to<160>};  // why

	// Words and signs.
	Call<std::string>              chat      {*this, "chat",       Anybody, Reliable, AskName, cut_to<Chat::MAX_LENGTH>};
	Call<std::string, std::string> guild_chat{*this, "guild_chat", Anybody, Reliable, AskName, guild_line};  // guild, text
	Call<int>                      emote     {*this, "emote",      Anybody, Reliable, AskName, known_emote, {0.5}};
	Call<double, double, int>      ping      {*this, "ping",       Anybody, Loose,    AskName, within_world, {1}};  // x, z, kind 0..2
	Call<Feat>                     feat      {*this, "feat",       Anybody, Loose,    AskName, tidied, {0.1}};

	// Friends and rivals.
	Call<std::string>                   party     {*this, "party",      Anybody, Reliable, AskName, cut_to<16>};  // invite, accept, decline, leave
	Call<int64_t, std::string, int64_t> gift      {*this, "gift",       Anybody, Reliable, AskName, fair_gift};   // number, item, count
	Call<int64_t>                       gift_back {*this, "gift_back",  Anybody, Reliable, Ignore,  not_negative};
	Call<int64_t, int64_t>              gift_taken{*this, "gift_taken", Anybody, Reliable, Hear,    not_negative};  // asks for it, and tells the time of the last `gift_there`; heard from strangers, as after a pause of the line the two don't know each other for a moment
	Call<int64_t, int64_t>              gift_there{*this, "gift_there", Anybody, Reliable, Hear,    not_negative};  // the giver's question whether the asker is still there, and its time
	Call<int64_t, bool>                 gift_given{*this, "gift_given", Anybody, Reliable, Hear};                   // the giver's answer: whether it is the asker's now
	Call<>                              gifts_void{*this, "gifts_void", Anybody, Reliable, Ignore};                 // of the sender, who has gone back to an older save
	Call<std::string>                   duel      {*this, "duel",       Anybody, Reliable, AskName, cut_to<48>};
	Call<int64_t, int64_t>              duel_hit  {*this, "duel_hit",   Anybody, Reliable, AskName, not_negative};  // damage, round
	Call<int64_t>                       duel_ult  {*this, "duel_ult",   Anybody, Reliable, AskName, not_negative};  // round
	Call<int64_t, bool>                 duel_round{*this, "duel_round", Anybody, Reliable, AskName};                // round, you won
	Call<int64_t>                       duel_ko   {*this, "duel_ko",    Anybody, Reliable, Ignore,  not_negative};  // round

	Call<std::string, GuildCard>        guild     {*this, "guild",      Anybody, Reliable, AskName, guild_news};  // invite, accept, decline, sync

	// The board. A guest's note goes to the host, who shows everybody the whole board.
	Call<std::string> note {*this, "note",  Anybody,  Reliable, AskName, cut_to<Board::MAX_LEN>, {1}};
	Call<std::string> board{*this, "board", HostOnly, Reliable, Hear};

	// Fights. A guest asks the host to strike a monster. The host tells where its monsters are, who died, who gets a
	// reward, and who was hit. Herds and deaths are numbered together: when they arrive in the wrong order, the higher
	// number is the truth.
	Call<std::string, int64_t>              mob_hit  {*this, "mob_hit",   Anybody,  Reliable, Hear,   not_negative};  // key, damage
	Call<int64_t, Herd>                     herd     {*this, "herd",      HostOnly, Newest,   Ignore, fair_herd};     // its number, and which monster is where
	Call<int64_t, std::string, std::string> mob_dead {*this, "mob_dead",  HostOnly, Reliable, Hear};                  // number, key, monster
	Call<std::string, double, int64_t>      mob_award{*this, "mob_award", HostOnly, Reliable, Hear,   fair_share};    // monster, mult, sharers
	Call<int64_t, std::string>              mob_smack{*this, "mob_smack", HostOnly, Reliable, Hear,   not_negative};  // damage, key

	Call<std::string> inside{*this, "inside", Anybody, Reliable, AskName, cut_to<48>, NEWS};  // the dungeon in which the sender is: the host puts its monsters there
};
