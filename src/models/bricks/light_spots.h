// Cheap stand-ins for light and shadow: a dark spot under a body, a bright pool under a lamp.
#pragma once
#include "engine/scene/things.h"
#include "models/models.h"

inline constexpr double BLOB_LIFT = 0.03;  // m above the ground: at the same height, the ground and the spot would flicker

std::unique_ptr<MeshNode> contact_shadow(Models& models, double radius);  // "ContactShadow", for the lowest graphics
std::unique_ptr<MeshNode> light_pool(Models& models, double radius, const Colour& colour, double strength = 0.55);
MaterialRef               ground_light(const Material& pool, double radius);  // lights only the ground, not what stands on it. Needs the depth of what is behind it
double                    pool_strength(double energy, double range);  // of the lamp that it stands for
