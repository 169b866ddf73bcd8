// A thing that the player has just got jumps up, turns once and disappears into the bag.
#pragma once
#include "core/geometry.h"

#include <string>

struct Stage;

void pop_item(Stage& stage, const Vec3& at, const std::string& item);
