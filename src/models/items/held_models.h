// What hands hold, as one sees it. A newcomer adds an axe by adding rows to held_models.cpp.
//
// Held things are told by their keys (rules/gear/held_items.h): "axe:iron:goblin_axe". The handle runs along +y from the
// grip at the origin; edges, bellies of bows and faces of shields look to -z.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>
#include <string_view>

// Puts things into both hands of a human body; "none" empties a hand. Calling it again with the same keys costs nothing.
// The left hand only holds shields, torches and daggers. Each thing is a node "Held" below HandR or HandL.
void attach_held(Models& models, Node& human, std::string_view right, std::string_view left);

Node*  held_node(const Node& human, bool right = true);  // null: an empty hand
double held_length(const Node& held);                    // m from the grip to the tip, along its own +y

// A held thing by itself, upright. For "none" and for unknown things the node is empty.
std::unique_ptr<Node> held_model(Models& models, std::string_view key);
