// A duel between two players, as one side tells and hears it. Both have the same story: who has the lower number in the
// room is the referee, and whoever is knocked out or gives up waits a moment for the referee's word.
#pragma once
#include "core/signal.h"
#include "rules/social/duel.h"

#include <functional>
#include <string>

class Bout : public Tracked {
public:
	static constexpr double HIT_RANGE = 6;     // m; blows from farther away don't count
	static constexpr double HIT_COOL  = 0.04;  // s between two that do

	explicit Bout(Duel& duel) : _duel(duel) {}

	// What goes over the line. `tag` is the duel's serial for Accept and Decline, else that of the round.
	struct Word {
		enum Kind { Request, Accept, Decline, Hit, Ult, KnockedOut, Verdict } kind;
		int64_t tag = 0, damage = 0;
		bool    you_won = false;
	};
	struct Rival {
		int         id = 0;  // 0: nobody
		std::string name;
		int         level = 1;
		double      away = 0;  // m, as far as one knows
	};

	// Told by whoever owns us.
	std::function<void(int to, const Word& word)> tell = [](int, const Word&) {};
	int me = 0, my_level = 1;

	const Rival& rival() const { return _rival; }  // whom one asks, who asks, or whom one fights
	bool fighting() const { return _rival.id && _duel.active(); }
	bool asked() const { return _rival.id && _duel.state == Duel::Waiting && !_duel.i_asked; }

	Result ask(const Rival& whom);
	void   answer(bool yes);
	int    strike(int64_t attack);       // my blow has landed: the damage that it does there
	void   sweep();                      // and my great one
	void   give_up(const std::string& why);  // also when one really dies
	void   hear(const Rival& from, const Word& word);
	void   lose_sight(int peer);         // they have left the room, or we have
	void   forget();                     // another character plays now
	void   tick(double seconds);         // real ones: the two clocks must agree

	Signal<>                  challenged, began;
	Signal<std::string>       called_off;  // before it began; why, "" when there is nothing to say
	Signal<int, bool>         felt;        // their blow: damage, and whether it was the great one
	Signal<bool, std::string> round_over;  // I won; why. The next one runs already, unless `over` follows
	Signal<bool, std::string> over;

private:
	Duel&       _duel;
	Rival       _rival;
	int         _accepted = 0;   // duels that began with my yes, since the start of the program
	double      _hit_cool = 0, _scold_wait = 0;
	double      _verdict_wait = 0;  // s until a lost round is given up without the referee
	double      _clock_wait = 0;    // s since the clock ran out
	double      _parting = 0;       // s until one has left without an answer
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
