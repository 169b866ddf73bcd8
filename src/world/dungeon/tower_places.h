// What the tower looks like inside: every ten floors remember another dungeon, with its walls, its floor, its things and
// their light. It is all to be seen and nothing to bump into: the arena itself is TowerScene's.
#pragma once
#include "core/colour.h"

#include <deque>
#include <functional>

class Node;
struct Stage;

namespace TowerPlaces {

inline constexpr int         COUNT = 10;
inline constexpr const char* LIGHT = "Light";  // the name of those that shine in its colour

int    of_floor(int floor);   // 0 … 9
Colour light_of(int place);

// How it is made, one step a frame. `on` must last until the last of them has run.
std::deque<std::function<void()>> steps(Stage& stage, Node& on, int place);

}  // namespace TowerPlaces
