// Small things that stand about in hunting zones and at healing lakes. All stand on their origin.
#pragma once
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/models.h"

class Random;

inline constexpr const char* WET = "Wet";  // the name of parts on which no snow stays

std::unique_ptr<Node>       reeds(Models& models, Random& random, int count = 9);
std::unique_ptr<MeshNode>   water_pool(Models& models, double radius, const Colour& tint = {0.2, 0.34, 0.3, 0.82});  // its origin is its middle
std::unique_ptr<Node>       muddy_pool(Models& models, double radius, const Colour& tint, const Colour& mud);  // its shore fades into the ground
std::unique_ptr<Node>       mushroom(Models& models, Random& random, const Colour& cap);
std::unique_ptr<StaticBody> stump(Models& models, Random& random);  // on its side: a fallen log
std::unique_ptr<StaticBody> signpost(Models& models);               // blank; hang a label above it

// Mines
std::unique_ptr<StaticBody> cave_mouth(Models& models, double width = 9, double height = 5);  // opens toward +z; a facade
std::unique_ptr<StaticBody> minecart(Models& models, Random& random);                         // already turned somewhere
std::unique_ptr<Node>       rail(Models& models, double length = 8);                          // along z; segments join
std::unique_ptr<StaticBody> mine_support(Models& models, Random& random);                     // spans x; one walks through
std::unique_ptr<StaticBody> crystal(Models& models, Random& random, const Colour& colour = {0.45, 0.8, 0.95});
