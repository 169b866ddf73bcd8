// Cloth that the wind moves: banners and flags, the hems of awnings.
#pragma once
#include "engine/scene/things.h"
#include "models/models.h"

enum class Cloth { Banner, Hem };  // held at its side, with a badge; held above, striped

// `at`: the middle of the edge by which the cloth hangs. `length`: m away from that edge; `width`: m along it. With turn 0
// a banner points to +x, and a hem hangs along x.
MeshNode& hang_cloth(Models& models, Node& on, Cloth kind, const Colour& colour, double length, double width, const Vec3& at, double turn = 0);
