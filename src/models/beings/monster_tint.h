// The colour a monster's body is built in.
#pragma once
#include "core/colour.h"

#include <string_view>

Colour monster_tint(std::string_view id, int difficulty = 1);  // a monster without a colour of its own gets one by its difficulty, from clay to blood red
