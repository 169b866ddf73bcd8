#include <gtest/gtest.h>
#include "rules/combat/skill_effects.h"

TEST(SkillEffects, follow_from_the_tags) {
	struct { SkillEffects::Tags tags; int power; int64_t hp_max, heal; const char* buff; double seconds, cooldown; } cases[] = {
		{{"heal"}, 100, 200, 32, "", 0, 1},
		{{"heal"}, 300, 200, 60, "", 0, 1},  // healing never gives back more than 30 %
		{{"heal"}, 0, 5, 1, "", 0, 1},
		{{"holy"}, 100, 200, 16, "stone", 5, 6.25},
		{{"holy", "heal", "defensive"}, 100, 200, 32, "stone", 10, 12.5},
		{{"buff", "defensive"}, 100, 200, 0, "stone", 10, 12.5},
		{{"shout"}, 100, 200, 0, "battle", 8, 10},
		{{"slash"}, 100, 200, 0, "", 0, 1},
	};
	for (const auto& c : cases) {
		const std::string what = c.tags[0];
		const SkillEffects::Effect effect = SkillEffects::effect_of(c.tags, c.power, c.hp_max);
		EXPECT_EQ(effect.heal, c.heal) << what;
		EXPECT_EQ(effect.buff, c.buff) << what;
		EXPECT_EQ(effect.buff_secs, c.seconds) << what;
		EXPECT_DOUBLE_EQ(SkillEffects::min_cooldown(c.tags, 1), c.cooldown) << what;
		EXPECT_EQ(SkillEffects::min_cooldown(c.tags, 15), 15) << what;
	}
	EXPECT_EQ(SkillEffects::effect_line({25, "stone", 10}), "체력 +25  방어력 +35% 10초");
	EXPECT_EQ(SkillEffects::effect_line({}), "");
}
