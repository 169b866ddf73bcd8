// Places for trees and rocks. The same seed text gives the same places on every machine and at every graphics level; when
// more are asked for, the first ones stay where they are.
#pragma once
#include <string>
#include <vector>

#include "core/geometry.h"

namespace Scatter {

struct Spot {
	Vec3   pos{0, 0, 0};  // from the middle of the disc
	double yaw   = 0;
	double scale = 1;     // 0.72..1.45
	double mix   = 0;     // 0..1, shifts the colour
};

std::vector<Spot> placements(const std::string& seed, int count, double radius);
std::vector<Spot> moved(std::vector<Spot> spots, Vec3 by);

// A plot of land keeps clear of plants: a square of `half` and a margin around `center` (x and z).
bool              inside_rect(double x, double z, Vec2 center, double half, double margin = 3.0);
std::vector<Spot> outside_rect(std::vector<Spot> spots, Vec2 center, double half, double margin = 3.0);

// For trees that are drawn in two ways: every n-th is a model of its own, the rest are drawn together in one batch. When n
// is 0, all are in the batch.
struct Split {
	std::vector<Spot> solo, batch;
};
Split split_individual(const std::vector<Spot>& spots, int every_n);

struct Fade {
	double begin, end;  // m from the camera
};
Fade fade_range(double far_plane);
inline int clumps_per_tree(bool light_gfx) { return light_gfx ? 2 : 4; }

}  // namespace Scatter
