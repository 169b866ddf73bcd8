// What a skill does apart from damage: healing, or a blessing, with a cooldown that is long enough to let the blessing end
// in between.
#pragma once
#include "rules/content/records.h"

namespace SkillEffects {

using Tags = std::vector<std::string>;

struct Effect {
	int64_t     heal = 0;
	std::string buff;  // "" for none
	double      buff_secs = 0;
};

bool        heals(const Tags& tags);
int64_t     heal_amount(const Tags& tags, int power, int64_t hp_max);
std::string buff_id(const Tags& tags);
double      buff_seconds(const Tags& tags);
double      min_cooldown(const Tags& tags, double base);  // a buff is up at most four fifths of the time
Effect      effect_of(const Tags& tags, int power, int64_t hp_max);
std::string effect_line(const Effect& effect);

}  // namespace SkillEffects
