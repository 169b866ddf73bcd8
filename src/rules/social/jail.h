// A player who hits people, robs them or swears is put into a cage in the sky, each time for longer. The time runs only
// while they keep moving. The sentence is part of the character's state, so saving and loading doesn't end it.
#pragma once
#include "core/signal.h"
#include "rules/character/character_state.h"

class Jail : public Tracked {
public:
	static constexpr double CHECK    = 10;   // s; a prisoner who stands still for so long must start again
	static constexpr double MIN_MOVE = 1.5;  // m in that time
	static constexpr int    WARNINGS = 2;    // so many blows at somebody are only warned about; the next one leads to jail. Used warnings never come back

	explicit Jail(CharacterState& state) : _state(state) {}

	bool immune = false;  // on a device of the owner

	Signal<std::string> jailed;  // why; the prisoner isn't there yet
	Signal<>            released, time_reset;

	bool        locked() const { return _state.jail_left > 0; }
	std::string clock_text() const { return time_text(_state.jail_left); }

	std::string warn();  // after a blow without a duel: what is said; "" when the warnings are used up
	void        send(const std::string& why);
	void        restore();  // after loading: what is left of the sentence
	void        tick(double seconds, double moved);  // m
	void        release();

	static double      sentence_for(int earlier, int level, double played);  // s
	static std::string time_text(double seconds);

private:
	CharacterState& _state;
	double          _full = 0;                  // s that a prisoner who stood still must serve again
	double          _window = 0, _moved = 0;  // since the last check

	void lock(const std::string& why, double seconds);
};
