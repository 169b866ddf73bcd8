// The colour a monster's body is built in.
#pragma once
#include "core/colour.h"

#include <string_view>

Colour monster_tint(std::string_view id, int difficulty = 1);  // unknown ones: from clay to blood red by difficulty
