// Trees, rocks and what covers the ground: single ones that can be felled or mined, and fields drawn as one.
#pragma once
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/land/scatter.h"

#include <functional>

class Random;

// Both are asked with x and z in the world. HeightAt gives the y of every spot. Where SkipAt says yes nothing grows, but the
// random numbers for that spot are drawn all the same, so that everything else stays where it is.
using HeightAt = std::function<double(double, double)>;
using SkipAt   = std::function<bool(double, double)>;

// Standing on their origin.
std::unique_ptr<StaticBody> tree(Models& models, Random& random, const Colour& leaf, bool dead = false);
void                        mark_for_felling(Models& models, StaticBody& tree);  // a red ribbon and a first cut show that this tree gives wood
std::unique_ptr<StaticBody> rock(Models& models, Random& random, const Colour& tint);
std::unique_ptr<Node>       bush(Models& models, Random& random, const Colour& leaf);

// Many at once. Trunks and rocks dissolve toward `far_plane` (m).
std::unique_ptr<Node>       tree_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& leaf, bool dead,
                                       double far_plane = 600, const HeightAt& height = nullptr);
std::unique_ptr<Node>       pine_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& needles,
                                       double far_plane = 600, const HeightAt& height = nullptr);
std::unique_ptr<StaticBody> trunk_colliders(const std::vector<Scatter::Spot>& spots, const HeightAt& height = nullptr);
std::unique_ptr<Node>       rock_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& tint,
                                       double far_plane = 600, const HeightAt& height = nullptr);  // solid

// Wild plants of one kind, drawn together. One bumps into trunks.
enum class Growth : uint8_t { Oak, Birch, Bush, Thorn, Log, Stump, Snag, Reeds, Lily };
struct Grown {
	Growth        what;
	Scatter::Spot spot;  // on the ground
	Colour        leaf;
};
std::unique_ptr<Node>       growth_batch(Models& models, const std::vector<Grown>& plants, double far_plane = 600);

// Grass in a disc round `center`. It sways, and gives way to the player's feet.
std::unique_ptr<BatchNode> grass_field(Models& models, const Vec3& center, double radius, int count, Random& random, const Colour& base,
                                       const HeightAt& height = nullptr, const SkipAt& skip = nullptr);
std::unique_ptr<Node>      flower_field(Models& models, const Vec3& center, double radius, int count, Random& random,
                                        const std::vector<Colour>& palette, const SkipAt& skip = nullptr, const HeightAt& height = nullptr);
