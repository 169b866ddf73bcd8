// Somebody of the village: a human body with the clothes and things of a trade.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"
#include "rules/people/persona.h"

#include <memory>

// Always the same for the same `role`, `seed_text` and person. The meta "foot_offset" tells how many metres the origin
// stands above the soles. Roles: quest, shop, smith, tanner, alchemist, job, realty; all others wear cloth of the village and something of their own.
std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text, const Persona& person);
// Nobody that one knows by name: the seed decides whether it is a man or a woman.
inline std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text) {
	return villager(models, role, seed_text, persona_of(seed_text));
}
