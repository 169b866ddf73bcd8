// What other players see of a shot, a skill or an ultimate. What it does to a monster is a message of its own, to the host
// alone.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <string>

struct Feat {
	enum Kind : int { Shot, Skill, GreatBlow };

	Kind        kind = Shot;
	Vec3        at{0};    // where it lands
	std::string element;  // of SkillImpact, as the tier and the colour are
	int         tier = 0;
	Colour      colour;

	void pack(auto& p) {
		float x = float(at.x), y = float(at.y), z = float(at.z);
		float r = float(colour.r), g = float(colour.g), b = float(colour.b);
		int   what = int(kind);
		p(what, x, y, z, element, tier, r, g, b);
		kind = Kind(what), at = {x, y, z}, colour = {r, g, b};
	}
	void tidy();
};
