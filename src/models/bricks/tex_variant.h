// Small differences between houses with the same textured material, so that they don't look identical. They follow from
// the house's key: the same house looks the same on every machine. Only values that each piece carries along may differ.
// With a tiling of its own, each house would need draw calls of its own.
#pragma once
#include "core/colour.h"

#include <string>

namespace TexVariant {

Colour tint(const Colour& base, const std::string& key);
double roughness(double base, const std::string& key);

double unit(const std::string& key, int salt);  // 0..1, both ends included

}  // namespace TexVariant
