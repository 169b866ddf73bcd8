// A duel between two players, as one of them runs it: it sends and receives messages. Both sides keep the same score. The
// player with the lower number in the room is the referee; a player who is knocked out or gives up waits a moment for the
// referee's message.
#pragma once
#include "core/signal.h"
#include "rules/social/duel.h"

#include <functional>
#include <string>

class Bout : public Tracked {
public:
	static constexpr double HIT_RANGE = 6;     // m; blows from farther away don't count
	static constexpr double HIT_COOL  = 0.04;  // s after a blow in which the next one doesn't count

	explicit Bout(Duel& duel) : _duel(duel) {}

	// One message between the two. `tag` is the number of the duel for Accept and Decline, and of the round for all
	// others.
	struct Word {
		enum Kind { Request, Accept, Decline, Hit, Ult, KnockedOut, Verdict } kind;
		int64_t tag = 0, damage = 0;
		bool    you_won = false;
	};
	struct Rival {
		int         id = 0;  // 0: nobody
		std::string name;
		int         level = 1;
		double      away = 0;  // m, as far as we know
	};

	// Sends a message to the other player. Whoever uses this class sets it.
	std::function<void(int to, const Word& word)> tell = [](int, const Word&) {};
	int me = 0, my_level = 1;

	const Rival& rival() const { return _rival; }  // the player whom we ask or fight, or who asks us
	bool fighting() const { return _rival.id && _duel.active(); }
	bool asked() const { return _rival.id && _duel.state == Duel::Waiting && !_duel.i_asked; }

	Result ask(const Rival& whom);
	void   answer(bool yes);
	int    strike(int64_t attack);       // our blow has hit the other player; returns the damage that it does to them
	void   sweep();                      // our ultimate has hit the other player
	void   give_up(const std::string& why);  // also called when the player's character really dies
	void   hear(const Rival& from, const Word& word);
	void   lose_sight(int peer);         // they have left the room, or we have
	void   forget();                     // another character plays now
	void   tick(double seconds);         // real seconds, because both players' clocks must agree

	Signal<>                  challenged, began;
	Signal<std::string>       called_off;  // the duel ended before it began; tells why, "" when there is nothing to say
	Signal<int, bool>         felt;        // the other player has hit us: the damage, and whether it was their ultimate
	Signal<bool, std::string> round_over;  // a round has ended: whether we have won it, and why. The next round is already running, unless `over` follows
	Signal<bool, std::string> over;

private:
	Duel&       _duel;
	Rival       _rival;
	int         _accepted = 0;   // how many duels we have accepted since the program started
	double      _hit_cool = 0, _scold_wait = 0;
	double      _verdict_wait = 0;  // s until a lost round is given up without the referee
	double      _clock_wait = 0;    // s since the clock ran out
	double      _parting = 0;       // after giving up: s that we still wait for the referee's answer
	std::string _parting_why;

	bool referee() const { return Duel::is_referee(me, _rival.id); }
	void agree();
	void begin(const Rival& with, int64_t serial);
	void call_off(const std::string& why);
	void feel(int64_t damage, bool great);
	void end_round(bool i_won, const std::string& why = "");
	void end(bool i_won, const std::string& why);
	void reset();
};
