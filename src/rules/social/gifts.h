// Things that one player sends to another. An offered thing leaves the giver's bag at once, and the character keeps a
// record of it until there is an answer. If it is refused or forgotten, or the line breaks, it comes back, exactly once.
//
// The giver decides whose it is, as only their game has the record. A yes merely asks for the thing: it may have been on its
// way for so long that the thing has come back. So who says yes gets it only when the giver has confirmed it.
//
// The giver's word must arrive, or nobody has the thing. But when a game has slept, it reads what came meanwhile, and can't tell
// that the line is dead. So before the giver strikes the record, they ask whether the other one is still there. Only a fresh
// answer counts.
#pragma once
#include "core/handle.h"
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

#include <map>
#include <memory>
#include <set>

class Gifts {
public:
	static constexpr int64_t MOST  = 99;  // pieces in one gift
	static constexpr size_t  QUEUE = 8;   // so many offers of one giver may wait for an answer; further ones are sent back at once
	static constexpr size_t  SEEN  = 64;  // numbers remembered of each giver
	// How many seconds the receiver has to answer. The giver waits longer, so that an answer always comes before they give up.
	static constexpr double  WAIT  = 30, WAIT_GIVER = 2 * WAIT + 10;
	static constexpr int64_t FRESH = 5;  // s after the giver's question; a line lives on for at least 12 s after its last word

	// ---- what I give
	struct Given : Result {
		int64_t id = 0, count = 0;
	};
	static int64_t spare(const Character& who, std::string_view item);  // enhanced and worn-down copies can't be given
	Given give(Character& who, int peer, const std::string& item, int64_t count, const Table<Item>& items);

	// These take records out of the state. The caller puts the things back into the bag, unless they were accepted.
	static std::vector<PendingGift> close(CharacterState& state, int64_t id, int peer);
	static std::vector<PendingGift> tick(CharacterState& state, double dt);
	static std::vector<PendingGift> drop(CharacterState& state, int peer = 0);  // 0: all
	static std::vector<PendingGift> restore(CharacterState& state, const Table<Item>& items);  // after loading

	// ---- what I am offered
	struct Offer : Tracked {
		int         from = 0;
		int64_t     id = 0;
		std::string who, item;
		int64_t     count = 1;
		double      left = WAIT;
	};
	enum Heard { Waits, Known, SendBack };
	Heard receive(Offer offer, const Table<Item>& items);
	const std::vector<std::unique_ptr<Offer>>& offers() const { return _offers; }
	std::unique_ptr<Offer> take(const Offer& offer);
	void accept(std::unique_ptr<Offer> offer);              // it waits for the giver's word then
	std::unique_ptr<Offer> accepted(int from, int64_t id);  // takes it out when that word has come; null when nobody has said yes to it
	std::vector<std::unique_ptr<Offer>> tick_offers(double dt);  // offers that nobody has answered in time
	void forget(int peer);  // except what was accepted: the giver's word may be on its way
	void forget_all();      // when the room is over: in the next one other players have these numbers

private:
	int64_t _last = 0;  // only ever grows while the program runs: other players remember these numbers
	std::vector<std::unique_ptr<Offer>> _offers;  // the oldest first
	std::map<std::pair<int, int64_t>, std::unique_ptr<Offer>> _accepted;  // by giver and number
	std::map<int, std::set<int64_t>>    _seen;
};
