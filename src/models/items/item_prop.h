// Any item as a small thing to look at: what hops up over a harvest, what a plant bears, what icons photograph.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/content/records.h"

#include <memory>

// Stands on its origin, up to 0.45 m high, and looks to +z, unlike people. Unknown ids and empty records give something, too.
std::unique_ptr<Node> item_prop(Models& models, const std::string& id, const Item& item, double scale = 1);
