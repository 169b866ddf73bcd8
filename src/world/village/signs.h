// Texts that float in the world, and plain blocks for building small things.
#pragma once
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"

// A sign that names a key is shown only while that key does something there.
LabelNode& add_sign(Node& on, const std::string& text, const Vec3& at, double pixel = 0.0075);
LabelNode& add_title(Node& on, const std::string& text, const Vec3& at, int font_size = 56);  // golden, for places

inline constexpr const char* AWNINGS = "awning";  // the group of nodes of cloth that one can't see through. It isn't drawn where it would hide the player

// Hides the texts that are behind walls, hills or awnings, seen from the camera. It needn't be called in every frame.
void hide_covered_signs(Scene& scene, const Vec3& eye, const Node* player);

MeshNode&   add_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour);
StaticBody& add_solid_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour);
