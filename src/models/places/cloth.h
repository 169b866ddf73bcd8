// Cloth that the wind moves: banners and flags, the hems of awnings.
#pragma once
#include "engine/scene/things.h"
#include "models/models.h"

enum class Cloth { Banner, Hem };  // held at its side, with a badge; held above, striped

// `at`: the middle of the edge that holds it. `length`: m away from there; `width`: m along it. A turn of 0 points a banner
// to +x and lets a hem hang along x.
MeshNode& hang_cloth(Models& models, Node& on, Cloth kind, const Colour& colour, double length, double width, const Vec3& at, double turn = 0);
