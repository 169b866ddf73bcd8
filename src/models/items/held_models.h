// What hands hold, as one sees it. A newcomer adds an axe by adding rows to held_models.cpp.
//
// Held things are told by their keys (rules/gear/held_items.h): "axe:iron:goblin_axe". The handle runs along +y from the
// grip at the origin; edges, bellies of bows and faces of shields look to -z.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>
#include <string_view>

// Dresses both hands of any human body; "none" empties one. Unchanged keys cost nothing. A left hand holds shields, torches
// and daggers only. Each thing hangs as "Held" on HandR or HandL.
void attach_held(Models& models, Node& human, std::string_view right, std::string_view left);

Node*  held_node(const Node& human, bool right = true);  // null: an empty hand
double held_length(const Node& held);                    // m from the grip to the tip, along its own +y

// One thing by itself, upright and unlit; a node without pieces for "none" and for what nobody knows.
std::unique_ptr<Node> held_model(Models& models, std::string_view key);
