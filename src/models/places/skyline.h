// Distant hills: closed rings round the camera, in colours between those of the air and the sky.
#pragma once
#include "engine/scene/things.h"

std::vector<double>       skyline_heights(int64_t seed, int segments, double base, double amp);  // round the whole circle, at least 8
std::unique_ptr<MeshNode> skyline_ring(const std::vector<double>& heights, double radius, const Colour& tint);  // its material is its own
Colour                    skyline_tint(const Colour& fog, const Colour& sky, double layer);  // layer: 0 near, 1 far
