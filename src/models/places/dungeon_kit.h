// The parts of which dungeons are built. Width is along x, and a part stands on its origin unless its comment says
// otherwise. Functions that return static bodies make solid parts; one can walk through all others.
#pragma once
#include "engine/scene/bodies.h"
#include "models/models.h"

std::unique_ptr<StaticBody> floor_slab(const Vec3& size, const MaterialRef& material, const Vec3& at);  // its middle at `at`
std::unique_ptr<StaticBody> ramp(double length, double width, double rise, const MaterialRef& material, const Vec3& at);  // rises toward +x
std::unique_ptr<StaticBody> dungeon_wall(Models& models, const Vec3& size, const Colour& tint, const std::string& texture = "stonewall");
std::unique_ptr<Node>       door_frame(Models& models, double width, double height, const Colour& tint, const Colour& accent);  // of the opening
std::unique_ptr<StaticBody> door_slab(Models& models, double width, double height, const Colour& accent);
std::unique_ptr<StaticBody> brazier(Models& models, const Colour& accent);
std::unique_ptr<Node>       hanging_fire(Models& models, const Colour& accent, double chain);  // hangs from its origin
std::unique_ptr<StaticBody> treasure_chest(Models& models, const Colour& accent);  // its lock toward +z

inline constexpr double EXIT_GLOW = 0.45;  // how much the gate's pane hides
std::unique_ptr<Node>       exit_gate(Models& models, const Colour& accent, double width = 4);  // in it the "Pane", with a material of its own
