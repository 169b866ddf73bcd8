// What each weapon shape is like to fight with: how far it reaches, how many it strikes at once, whether it shoots.
// A shape that the table lacks fights like an empty hand.
#pragma once
#include "core/colour.h"

#include <string_view>

namespace WeaponStyle {

struct Style {
	std::string_view shape;
	double           reach;       // m
	int              cleave;      // monsters that one swing strikes, the aimed one included
	double           arc;         // cosine of the cleave cone's half angle
	double           ratio;       // of the damage, for each of the others
	double           bolt;        // m that a shot flies; 0: strikes by hand
	double           bolt_speed;  // m/s
	double           back, knock; // × damage from behind, × knockback
	std::string_view role;        // what the player reads, "" for none
};
const Style& of(std::string_view shape);

double reach(std::string_view shape);
int    cleave_count(std::string_view shape);
double cleave_arc(std::string_view shape);
double cleave_ratio(std::string_view shape);
bool   is_cleaver(std::string_view shape);
double cleave_budget(std::string_view shape);  // all of one full cleave, in hits
bool   is_ranged(std::string_view shape);
double shot_range(std::string_view shape);     // m; of a blade: its reach
double shot_speed(std::string_view shape);
Colour shot_color(std::string_view shape);
double backstab_mult(std::string_view shape);
double knock_mult(std::string_view shape);
std::string_view role_line(std::string_view shape);

}  // namespace WeaponStyle
