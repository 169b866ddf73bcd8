// What players tell each other: a row for each message. Its last words say who may send it, how it travels, what
// happens when it comes from somebody unknown, and what keeps it within bounds. What doesn't fit its row is cut or
// dropped before anybody hears it.
#pragma once
#include "core/signal.h"
#include "net/packing.h"

#include <tuple>

using PeerId = int;
inline constexpr PeerId EVERYBODY = 0, HOST = 1;

enum Sender { Anybody, HostOnly };
enum Way { Reliable, Newest, Loose };     // Newest and Loose may get lost; of Newest no older one comes after a newer
enum Stranger { AskName, Ignore, Hear };  // AskName: not heard, but asked who it is

class AnyCall {
public:
	AnyCall(std::string_view name, Sender sender, Way way, Stranger stranger) : name(name), sender(sender), way(way), stranger(stranger) {}
	virtual ~AnyCall() = default;

	const std::string_view name;
	const Sender           sender;
	const Way              way;
	const Stranger         stranger;

	virtual bool arrive(PeerId from, std::string_view bytes) = 0;  // false: not what the row says, nobody heard it
};

struct CallList {
	std::vector<AnyCall*> all;  // both sides count them in this order
};

template <class... Args>
class Call : public AnyCall {
public:
	using Tidy = bool (*)(Args&...);  // brings all within bounds; false drops the message

	Call(CallList& list, std::string_view name, Sender sender, Way way, Stranger stranger, Tidy tidy = nullptr)
		: AnyCall(name, sender, way, stranger), _tidy(tidy) {
		list.all.push_back(this);
	}
	Call(const Call&) = delete;

	Signal<PeerId, Args...> heard;

	std::string bytes(const Args&... args) const {
		Packer packer;
		packer(args...);
		return std::move(packer.bytes);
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

std::string short_text(std::string_view text, size_t letters);  // one line, without blanks at its ends

template <size_t LETTERS>
bool cut_to(std::string& text) {
	text = short_text(text, LETTERS);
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

// ---- the messages

struct Calls : CallList {
	// Fights. A guest asks the host to strike; the host tells who died, who is paid, and who was hit.
	Call<std::string, int64_t>         mob_hit  {*this, "mob_hit",   Anybody,  Reliable, Hear,   not_negative};  // key, damage
	Call<std::string, std::string>     mob_dead {*this, "mob_dead",  HostOnly, Reliable, Hear};                  // key, monster
	Call<std::string, double, int64_t> mob_award{*this, "mob_award", HostOnly, Reliable, Hear,   fair_share};    // monster, mult, sharers
	Call<int64_t, std::string>         mob_smack{*this, "mob_smack", HostOnly, Reliable, Hear,   not_negative};  // damage, monster's name
};
