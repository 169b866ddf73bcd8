// The two-storey timber-framed house of the villages.
#pragma once
#include "engine/scene/bodies.h"
#include "models/models.h"

class Random;

// Stands on its origin, the door toward -z; solid up to the eaves. With a `key`, its plaster, tiles and stones differ a
// little from those of the next house. Light graphics leave out details and their draws: whatever the same generator
// gives afterwards then differs too.
std::unique_ptr<StaticBody> house(Models& models, Random& random, const std::string& key = "");
