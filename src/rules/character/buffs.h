// The blessings and pains that are on the character now, each for some time. They are never saved.
#pragma once
#include "core/signal.h"
#include "rules/content/records.h"

struct Buff {
	const char* id;
	const char* name;
	const char* tag;
	const char* kind;  // atk, def, speed, gold: a share on top; regen, poison: a share of the hit points every 3 s
	double      amount;
	double      seconds;
	bool        good;
	const char* desc;
};

class Buffs : public Tracked {
public:
	static constexpr double TICK = 3;  // s between healing or hurting

	using Active = OrderedMap<double>;  // id → s left, in the order in which they began

	Signal<> changed;

	const Active& active() const { return _active; }
	bool   add(std::string_view id, double seconds = 0);  // 0 = the buff's own time; never shortens, never adds up
	bool   has(std::string_view id) const { return remain(id) > 0; }
	double remain(std::string_view id) const { return _active.get(id, 0); }
	double bonus(std::string_view kind) const { return bonus_of(_active, kind); }
	std::string line() const { return line_of(_active); }
	bool   has_bad() const;
	int    cure_bad();  // how many went
	void   clear_all();

	// What is due on the character, as shares of its hit points: healing comes first, and poison never kills.
	struct Due { double heal = 0, hurt = 0; };
	Due tick(double seconds);

	static const Buff* info(std::string_view id);  // null for an unknown buff
	static std::string buff_for(const Item& item);  // "" for none
	static double food_seconds(int64_t heal);
	static double bonus_of(const Active& buffs, std::string_view kind);
	static std::string line_of(const Active& buffs);

private:
	Active _active;
	double _since_tick = 0;
};
