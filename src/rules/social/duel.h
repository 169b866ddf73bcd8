// A fight that both have agreed to, as this side sees it: best of three rounds on hit points that exist only here.
// Between two players, who has the lower number in the room is the referee.
#pragma once
#include "core/result.h"

#include <algorithm>
#include <cstdint>

class Duel {
public:
	static constexpr double WAIT_LIMIT = 30, ROUND_SEC = 60;  // s
	static constexpr double ROUND_GRACE = 3;                  // s that the other side waits for the referee's word
	static constexpr int    ROUNDS_TO_WIN = 2;
	static constexpr int    ULT_HIT = 35;                     // of the great blow, whoever strikes it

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
	int64_t     serial = 0;  // of this duel between two players; outlives it, so that its last messages are known as old

	bool   active() const { return state == Active; }
	Result request(std::string_view foe, bool i_asked);  // refused while another duel waits or runs
	bool   accept(int my_level = 1, int foe_level = 1);
	void   end();
	bool   tick(double dt);        // while waiting: true when nobody has answered; it is over then
	bool   tick_round(double dt);  // while it runs: true when the round's time is up

	// True when that brought them down.
	bool hit(Fighter& whom, int damage);
	bool ult(Fighter& whom) { return take(whom, ULT_HIT); }
	bool win_round(bool i_won);    // true when that decided the duel; else the next round has begun
	bool wins_on_time() const;     // whether I win a round that ran out of time

	int64_t tag() const { return round_tag(serial, round); }  // every message of a round carries it

	static bool    is_referee(int my_id, int foe_id) { return my_id < foe_id; }
	static int64_t round_tag(int64_t serial, int round);
	static int     pvp_hp(int level) { return 100 + std::clamp(level, 1, 100); }
	static int     pvp_damage(int64_t attack, int my_level, int foe_level);
	static int     sane_hit(int64_t damage) { return int(std::clamp<int64_t>(damage, 3, 37)); }  // whatever others claim

private:
	Fighter& other(const Fighter& one) { return &one == &me ? foe : me; }
	bool     take(Fighter& whom, int damage);
	void     fresh_round();
};
