// Pictures that the game draws itself instead of loading them. Get them from Models, which keeps one of each.
#pragma once
#include "engine/scene/texture.h"

namespace Pictures {

Texture soft_dot();      // white, fading toward its rim
Texture moon();          // a disc with craters on transparent
Texture scorch();        // white on transparent: a burnt patch, and beside it one with cracks
Texture waves();         // normal map of the water, seamless
Texture micro_normal();  // normal map: the fine grain of plain surfaces, seamless

}  // namespace Pictures
