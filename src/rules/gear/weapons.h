// Every shape of weapon, a row each: how it is held, how it swings and what its blows do.
#pragma once
#include "core/geometry.h"

#include <span>
#include <string_view>

struct Swing {
	std::string_view style     = "slash";  // slash, stab, heavy, punch: how the arm moves
	double           time      = 0.35;     // s
	double           move_mult = 0.8;      // × speed meanwhile
	double           trail_root = 0.55, trail_tip = 1.45;  // m along the arm
	std::string_view sfx       = "swing";
};

struct Weapon {
	enum Hands { One, Two, Either };  // Either: the left one can hold it, too

	const char* shape;
	Hands       hands;
	double      interval;                 // s between swings
	Swing       swing;
	double      reach;                    // m
	int         cleave;                   // monsters that one swing strikes, the aimed one included
	double      cleave_arc, cleave_ratio; // cosine of the half angle in which the others stand; of the damage, for each of them
	double      bolt, bolt_speed;         // m, m/s; 0: strikes by hand
	double      back, knock;              // × damage from behind, × knockback
	double      crit, crit_mult, poise;
	const char *ultimate, *role;          // what the player reads
	const char* words;                    // in whose name one of them stands, and whose record says nothing, is one
};

std::span<const Weapon> weapons();
const Weapon&           weapon(std::string_view shape);  // the last row for one that nobody knows
