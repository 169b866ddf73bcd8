// Small differences between placements of one textured material, so that no house looks stamped out.
// All follow from the placement's key: the same house looks the same on every machine. Only what travels with a piece
// may differ: with a tiling of its own, each house would cost its own draw calls.
#pragma once
#include "core/colour.h"

#include <string>

namespace TexVariant {

Colour tint(const Colour& base, const std::string& key);
double roughness(double base, const std::string& key);

double unit(const std::string& key, int salt);  // 0..1, both ends included

}  // namespace TexVariant
