// The two-storey timber-framed house of the villages.
#pragma once
#include "engine/scene/bodies.h"
#include "models/bricks/pieces.h"

class Random;

// The house stands on its origin with the door toward -z, and is solid up to the eaves. With a `key`, its plaster, tiles
// and stones look a little different from those of other houses. Light graphics leave out details and draw no random
// numbers for them, so don't use the same `random` for anything that must be alike at all graphics levels.
std::unique_ptr<StaticBody> house(Models& models, Random& random, const std::string& key = "");

MaterialRef window_pane(Models& models);  // mirrors the sky: light by day, dark by night
// A window behind which somebody is at home. Each house has a material of its own, so that its light can go on and off at
// its own hour.
MaterialRef lit_pane(Models& models);

// The two triangular walls under a roof whose ridge runs along z, with timber and boards along their edges. `foot`: the
// middle of their lower edge.
void add_gables(Bricks& on, const Vec3& roof, const Vec3& foot, const MaterialRef& wall, const MaterialRef& beam);
