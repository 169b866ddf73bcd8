// What each weapon shape is like to fight with: how far it reaches, how many it strikes at once, whether it shoots.
// A shape that the table lacks fights like an empty hand.
#pragma once
#include "core/colour.h"

#include <string_view>

namespace WeaponStyle {

double reach(std::string_view shape);          // m
bool   is_cleaver(std::string_view shape);
int    cleave_count(std::string_view shape);   // monsters that one swing strikes, the aimed one included
double cleave_arc(std::string_view shape);     // cosine of the half angle in which the others stand
double cleave_ratio(std::string_view shape);   // of the damage, for each of the others
double cleave_budget(std::string_view shape);  // all of one full cleave, in hits
bool   is_ranged(std::string_view shape);
double shot_range(std::string_view shape);     // m; of a blade: its reach
double shot_speed(std::string_view shape);     // m/s
Colour shot_color(std::string_view shape);
double backstab_mult(std::string_view shape);  // × damage from behind
double knock_mult(std::string_view shape);     // × knockback
double thrown_back(std::string_view shape, double away);  // × how far a body flies; shots from afar hardly move it, or nobody would ever reach an archer
std::string_view role_line(std::string_view shape);  // what the player reads, "" for none

}  // namespace WeaponStyle
