// A duel that both sides have accepted, as one side keeps it: best of three rounds, with hit points that exist only for
// the duel. Between two players, the one with the lower number in the room is the referee.
#pragma once
#include "core/result.h"

#include <algorithm>
#include <cstdint>

class Duel {
public:
	static constexpr double WAIT_LIMIT = 30, ROUND_SEC = 60;  // s
	static constexpr double ROUND_GRACE = 3;                  // s that a player waits for the referee's message about a round
	static constexpr int    ROUNDS_TO_WIN = 2;
	static constexpr int    ULT_HIT = 35;                     // damage of the ultimate, the same for everybody

	enum State { None, Waiting, Active };

	struct Fighter {
		int level = 1, hp = 100, hp_max = 100;
		int rounds = 0;  // won
		int combo  = 0;  // hits in a row without being hit back
		double share() const { return double(hp) / std::max(1, hp_max); }
	};

	State       state = None;
	std::string foe_name;
	bool        i_asked = false;
	double      wait_left = 0;  // s for an answer
	Fighter     me, foe;
	int         round = 1;
	double      round_left = ROUND_SEC;
	int64_t     serial = 0;  // the number of this duel between two players. It is kept after the end, so that late messages are recognised as old

	bool   active() const { return state == Active; }
	Result request(std::string_view foe, bool i_asked);  // refused while another duel waits or runs
	bool   accept(int my_level = 1, int foe_level = 1);
	void   end();
	bool   tick(double dt);        // call it while waiting for an answer; true when nobody answered in time, and the duel is off
	bool   tick_round(double dt);  // call it while a round runs; true when its time is up

	// True when that brought them down.
	bool hit(Fighter& whom, int damage);
	bool ult(Fighter& whom) { return take(whom, ULT_HIT); }
	bool win_round(bool i_won);    // true when that decided the duel; otherwise the next round has begun
	bool wins_on_time() const;     // whether I win a round that ran out of time

	int64_t tag() const { return round_tag(serial, round); }  // a number for the round, which all of its messages carry

	static bool    is_referee(int my_id, int foe_id) { return my_id < foe_id; }
	static int64_t round_tag(int64_t serial, int round);
	static int     pvp_hp(int level) { return 100 + std::clamp(level, 1, 100); }
	static int     pvp_damage(int64_t attack, int my_level, int foe_level);
	static int     sane_hit(int64_t damage) { return int(std::clamp<int64_t>(damage, 3, 37)); }  // keeps the damage that another player's game claims within the usual limits

private:
	Fighter& other(const Fighter& one) { return &one == &me ? foe : me; }
	bool     take(Fighter& whom, int damage);
	void     fresh_round();
};
