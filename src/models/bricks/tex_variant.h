// Small differences between houses with the same textured material, so that they don't look identical. They follow from
// the house's key: the same house looks the same on every machine. Only colour and roughness differ, because each piece
// brings its own values for them; a tiling of its own would cost each house extra draw calls.
#pragma once
#include "core/colour.h"

#include <string>

namespace TexVariant {

Colour tint(const Colour& base, const std::string& key);
double roughness(double base, const std::string& key);

double unit(const std::string& key, int salt);  // 0..1, both ends included

}  // namespace TexVariant
