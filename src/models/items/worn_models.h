// Armour on a human body. It is cut to fit the body, a finger's breadth outside it, and moves with its limbs. To add a
// coat, add rows to worn_models.cpp.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/character/belongings.h"

// Puts armour on a human body. `keys` has one text for each of WornGear::PARTS ("plate:steel:knight_armor", or "none").
// Long hair and skirts are hidden while armour covers them. Calling it again with the same keys costs nothing.
void attach_gear(Models& models, Node& human, const PerSlot<std::string>& keys);
