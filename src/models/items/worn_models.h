// Armour on a human body, cut from the body as it stands: a finger's breadth outside it, and moving with its limbs.
// A newcomer adds a coat by adding rows to worn_models.cpp.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/character/belongings.h"

// Dresses any human body by the keys of WornGear::PARTS ("plate:steel:knight_armor", "none"). What armour covers, long hair
// and skirts, is hidden while it is worn. Unchanged keys cost nothing.
void attach_gear(Models& models, Node& human, const PerSlot<std::string>& keys);
