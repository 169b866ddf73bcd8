// What one has just got hops up, turns once and is gone into the bag.
#pragma once
#include "core/geometry.h"

#include <string>

struct Stage;

void pop_item(Stage& stage, const Vec3& at, const std::string& item);
