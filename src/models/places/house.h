// The two-storey timber-framed house of the villages.
#pragma once
#include "engine/scene/bodies.h"
#include "models/bricks/pieces.h"

class Random;

// Stands on its origin, the door toward -z; solid up to the eaves. With a `key`, its plaster, tiles and stones differ a
// little from those of the next house. Light graphics leave out details and their draws: whatever the same generator
// gives afterwards then differs too.
std::unique_ptr<StaticBody> house(Models& models, Random& random, const std::string& key = "");

MaterialRef window_pane(Models& models);  // mirrors the sky: light by day, dark by night
MaterialRef lit_pane(Models& models);     // the same with somebody at home; one for each house, so that each has its hour

// The two ends of a roof whose ridge runs along z: wall and timber, boards along the edges. `foot`: the middle of its lower face.
void add_gables(Bricks& on, const Vec3& roof, const Vec3& foot, const MaterialRef& wall, const MaterialRef& beam);
