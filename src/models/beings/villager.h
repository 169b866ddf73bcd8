// A villager: a human body with the clothes and tools of a trade.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/people/persona.h"

#include <memory>

// The same `role`, `seed_text` and person always give the same villager. The meta "foot_offset" tells how many metres the
// origin is above the soles. Roles: quest, shop, smith, tanner, alchemist, job, realty. All others wear the village's
// cloth and something in a colour of their own.
std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text, const Persona& person);
// A villager without a name: the seed decides whether it is a man or a woman.
inline std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text) {
	return villager(models, role, seed_text, persona_of(seed_text));
}
