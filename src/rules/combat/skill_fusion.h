// Two or three skills become one with a name of its own, which grows up after enough use.
#pragma once
#include "core/result.h"
#include "rules/character/learned.h"

namespace SkillFusion {

inline constexpr int MIN_MATERIALS = 2, MAX_MATERIALS = 3;

Result       validate(const std::vector<LearnedSkill>& materials);
LearnedSkill fuse(const std::vector<LearnedSkill>& materials);  // empty() when they may not be fused
void         register_use(LearnedSkill& skill);  // counts, and evolves a fused skill once

}  // namespace SkillFusion
