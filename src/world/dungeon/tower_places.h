// What the tower looks like inside: each ten floors have the walls, the floor, the things and the light of another
// dungeon. Nothing here is solid; the solid arena belongs to TowerScene.
#pragma once
#include "core/colour.h"

#include <deque>
#include <functional>

class Node;
struct Stage;

namespace TowerPlaces {

inline constexpr int         COUNT = 10;
inline constexpr const char* LIGHT = "Light";  // the name of pieces that glow in its colour

int    of_floor(int floor);   // 0 … 9
Colour light_of(int place);

// The steps that build it, one for each frame. `on` must exist until the last step has run.
std::deque<std::function<void()>> steps(Stage& stage, Node& on, int place);

}  // namespace TowerPlaces
