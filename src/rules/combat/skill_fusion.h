// Two or three skills can be fused into one with a name of its own. After enough uses it turns into a better one.
#pragma once
#include "core/result.h"
#include "rules/character/learned.h"

namespace SkillFusion {

inline constexpr int MIN_MATERIALS = 2, MAX_MATERIALS = 3;

Result       validate(const std::vector<LearnedSkill>& materials);
LearnedSkill fuse(const std::vector<LearnedSkill>& materials);  // empty() when they may not be fused
void         register_use(LearnedSkill& skill);  // counts, and evolves a fused skill once

}  // namespace SkillFusion
