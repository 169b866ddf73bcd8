// Somebody of the village: a human body with the clothes and things of a trade.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>

class Random;

// What the persona rules say of somebody's body.
struct Person {
	std::string look = "adult";  // adult, elder, child, golem
	bool   female = false;
	double height = 1.76, head_scale = 1, stoop = 0;
	bool   beard = false, stone = false;
};

// Always the same for the same `role`, `seed_text` and person. The meta "foot_offset" tells how many metres the origin
// stands above the soles. Roles: quest, shop, smith, tanner, alchemist, job, realty; all others wear blue and carry nothing.
std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text, const Person& person = {});

Colour hair_tone_for(std::string_view look, Random& random);  // one draw
