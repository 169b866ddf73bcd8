// How firmly a monster stands. Blows wear its poise down; when nothing is left the monster reels for a while and can't
// defend itself. After that it is steadier for some seconds, so that nobody can keep it reeling for ever.
#pragma once
#include "rules/content/records.h"

struct Poise {
	static constexpr double STAGGER = 3.5;       // s
	static constexpr double STAGGER_MULT = 1.5;  // × damage while it reels

	double max = 6, left = 6;
	double quiet   = 0;  // s since the last blow
	double stagger = 0;  // s left
	double resist  = 0;  // s left of standing firmer

	Poise() = default;
	explicit Poise(const Monster& monster);

	bool hit(double strength);  // true when this blow made it reel
	void pass(double seconds);

	bool   staggered() const { return stagger > 0; }
	double resist_mult() const;  // × the strength of blows
	double damage_mult() const { return staggered() ? STAGGER_MULT : 1; }
	double ratio() const;        // 0..1, for the bar

	// How much poise a blow takes away; depends on the shape of the weapon.
	static double of_hit(std::string_view shape);
	static double of_skill(std::string_view shape, int64_t power);
	static double of_parry(std::string_view shape);

	static std::string_view face(std::string_view seed);  // how it looks when it reels
};
