// The wheel of fortune: one free spin a day, further ones for gold that doubles each time, and better prizes for playing
// several days in a row.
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
	int         weight;      // all weights add up to 100, so this is the chance in percent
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
	int     index = 0;  // the slot on which the wheel will stop
	int64_t cost = 0;
	Reward  prize;      // not yet paid: the caller pays it when the wheel has stopped turning
};
Spin        spin(Character& who, int64_t day, double roll);  // takes the gold; `roll` in 0..1 decides
std::string prize_text(const Reward& prize, const Table<Item>& items);

}  // namespace Roulette
