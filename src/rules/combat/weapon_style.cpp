#include "rules/combat/weapon_style.h"

#include "rules/gear/weapons.h"

#include <algorithm>

namespace WeaponStyle {
double reach(std::string_view shape) { return weapon(shape).reach; }
int    cleave_count(std::string_view shape) { return weapon(shape).cleave; }
double cleave_arc(std::string_view shape) { return weapon(shape).cleave_arc; }
double cleave_ratio(std::string_view shape) { return weapon(shape).cleave_ratio; }
bool   is_cleaver(std::string_view shape) { return weapon(shape).cleave > 1 && weapon(shape).cleave_ratio > 0; }
double cleave_budget(std::string_view shape) { return 1 + (weapon(shape).cleave - 1) * weapon(shape).cleave_ratio; }
bool   is_ranged(std::string_view shape) { return weapon(shape).bolt > 0; }
double shot_range(std::string_view shape) { return is_ranged(shape) ? weapon(shape).bolt : weapon(shape).reach; }
double shot_speed(std::string_view shape) { return std::max(weapon(shape).bolt_speed, 1.0); }
Colour shot_color(std::string_view shape) { return shape == "staff" ? Colour{0.55, 0.8, 1} : Colour{0.95, 0.92, 0.7}; }
double backstab_mult(std::string_view shape) { return weapon(shape).back; }
double knock_mult(std::string_view shape) { return weapon(shape).knock; }
double thrown_back(std::string_view shape, double away) { return is_ranged(shape) && away > 5 ? 0.25 : 1; }
std::string_view role_line(std::string_view shape) { return weapon(shape).role; }

}  // namespace WeaponStyle
