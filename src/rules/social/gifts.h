// Things on their way from one player to another. They leave the giver's bag when they are offered, and the character keeps
// a record until there is an answer: whatever is refused, forgotten or cut off comes back, and only once.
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
	static constexpr int64_t MOST  = 99;  // things in one gift
	static constexpr size_t  QUEUE = 8;   // offers of one giver that may wait; more go straight back
	static constexpr size_t  SEEN  = 64;  // numbers remembered of each giver
	static constexpr double  WAIT  = 30, WAIT_GIVER = 2 * WAIT + 10;  // s; so the answer comes before the giver gives up

	// ---- what I give
	struct Given : Result {
		int64_t id = 0, count = 0;
	};
	static int64_t spare(const Character& who, std::string_view item);  // enhanced and worn-down copies can't be given
	Given give(Character& who, int peer, const std::string& item, int64_t count, const Table<Item>& items);

	// Each takes records out; the caller gives the things back, or doesn't when they were taken.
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
	std::vector<std::unique_ptr<Offer>> tick_offers(double dt);  // nobody answered these in time
	void forget(int peer);

private:
	int64_t _last = 0;  // never begins again while the program runs: others remember the numbers
	std::vector<std::unique_ptr<Offer>> _offers;  // the oldest first
	std::map<int, std::set<int64_t>>    _seen;
};
