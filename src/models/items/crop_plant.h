// What grows on a field.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/content/records.h"

#include <memory>

// stage: 0..2; a ripe plant bears its fruit. `crop` is the id of what is harvested, `item` its record. Stands on its origin.
std::unique_ptr<Node> crop_plant(Models& models, const std::string& crop, const Item& item, int stage, bool ripe);
