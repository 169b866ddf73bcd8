#include "net/feat.h"

#include "net/snapshots.h"
#include "rules/feel/skill_impact.h"

#include <algorithm>

void Feat::tidy() {
	const auto& known = SkillImpact::elements();
	kind   = Kind(std::clamp(int(kind), 0, int(GreatBlow)));
	at     = Snapshots::within_world(at);
	tier   = std::clamp(tier, 0, SkillImpact::TIER_MAX);
	colour = {clamp(colour.r, 0, 1), clamp(colour.g, 0, 1), clamp(colour.b, 0, 1)};
	if (std::none_of(known.begin(), known.end(), [this](auto& one) { return one.name == element; })) element.clear();
}
