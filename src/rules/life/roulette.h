// The wheel: one free spin a day, more for gold that doubles each time, and better prizes for who comes day after day.
#pragma once
#include <span>
#include "core/colour.h"
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"
#include "rules/sky/day_number.h"

namespace Roulette {

struct Slot {
	const char* id;
	const char* name;
	const char* short_name;  // on the wheel
	int64_t     gold, exp;
	const char* item;        // "" for none
	int64_t     count;
	int         weight;      // all sum up to 100: it is the chance in percent
	Colour      color;

	bool blank() const { return gold == 0 && exp == 0 && !*item; }
};
std::span<const Slot> slots();  // round the wheel
std::string slot_line(const Slot& slot);

inline int64_t today(const WallClock& clock, const CharacterState& state) { return DayNumber::today(clock, state.daily.day); }

bool        can_free(const CharacterState& state, int64_t day);
int64_t     spin_cost(const CharacterState& state, int64_t day);  // gold, 0 for the free one
Result      can_spin(const Character& who, int64_t day);
std::string status_text(const CharacterState& state, int64_t day);

struct Spin : Result {
	int     index = 0;  // the slot on which it lands
	int64_t cost = 0;
	Reward  prize;      // not paid yet: that is for when the wheel stands still
};
Spin        spin(Character& who, int64_t day, double roll);  // takes the gold; `roll` in 0..1 decides
std::string prize_text(const Reward& prize, const Table<Item>& items);

}  // namespace Roulette
