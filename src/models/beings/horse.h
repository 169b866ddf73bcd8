// The riding horse, standing on its origin. Its four legs ("LegFL", "LegFR", "LegBL", "LegBR") hang on joints directly
// under the returned node; the saddle is 1.6 m up.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>

std::unique_ptr<Node> horse(Models& models, const Colour& tint);
