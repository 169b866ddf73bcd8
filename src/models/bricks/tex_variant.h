// Small differences between placements of one textured material, so that no house looks stamped out.
// All follow from the placement's key: the same house looks the same on every machine.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <string>

namespace TexVariant {

Colour tint(const Colour& base, const std::string& key);
double roughness(double base, const std::string& key);
double tiling(double base, const std::string& key);
Vec3   uv_offset(const std::string& key);

double unit(const std::string& key, int salt);  // 0..1, both ends included

}  // namespace TexVariant
