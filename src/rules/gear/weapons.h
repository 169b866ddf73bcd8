// Every shape of weapon: how one holds and swings it, and what its blows do. A shape is a row in weapons.cpp, a model in
// models/items/held_models.cpp and a choice in data/schema.json.
#pragma once
#include "core/colour.h"

#include <span>
#include <string_view>

struct Weapon {
	enum Hands { One, Two, Either };  // Either: the left hand can hold it, too

	struct Swing {
		std::string_view style     = "slash";  // how the arm moves: slash, stab, heavy, punch
		double           time      = 0.35;     // s
		double           move_mult = 0.8;      // × walking speed meanwhile
		double           trail_root = 0.55, trail_tip = 1.45;  // m along the arm, where the bright trail begins and ends
		std::string_view sfx       = "swing";
	};
	struct Cleave {  // one swing may strike several monsters
		int    count = 1;     // the aimed one included
		double arc   = 0.25;  // cosine of half the angle in which the others stand
		double ratio = 0;     // of the damage, for each of the others
	};
	struct Shot {
		double range = 0, speed = 1;  // m, m/s; range 0: strikes by hand
		bool   arrow = false;         // else a ball of light
		Colour colour{0.95, 0.92, 0.7};
	};

	std::string_view shape;
	Hands  hands     = One;
	double interval  = 0.45;  // s between two swings
	Swing  swing;
	double reach     = 2.6;   // m
	Cleave cleave;
	Shot   shot;
	double backstab  = 1;     // × damage from behind
	double knock     = 1;     // × knockback
	double crit      = 0.07;  // chance of a lucky blow, 0..1
	double crit_mult = 1.6;   // × its damage
	double poise     = 0.8;   // what a blow takes from a monster's firm stand
	std::string_view ultimate = "필살! 두룽 주먹", role;  // what the player reads; no role: nothing
	std::string_view words;   // an item whose record names no shape has this one if its id or name holds one of these words

	bool   shoots() const { return shot.range > 0; }
	double range() const { return shoots() ? shot.range : reach; }                  // m
	double cleave_budget() const { return 1 + (cleave.count - 1) * cleave.ratio; }  // what one swing does to all monsters together, in single hits
	// × how far a body flies that is `away` m off. Shots from afar hardly move it, or no monster would ever reach an archer.
	double thrown_back(double away) const { return shoots() && away > 5 ? 0.25 : 1; }
};

std::span<const Weapon> weapons();  // in the order in which an item's name is searched for their words
const Weapon&           weapon(std::string_view shape);  // of an unknown shape: a plain one without a name
