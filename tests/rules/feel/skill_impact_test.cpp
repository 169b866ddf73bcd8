#include "rules/feel/skill_impact.h"

#include <gtest/gtest.h>

TEST(SkillImpact, takes_the_strongest_element_and_a_colour_from_the_name_without_one) {
	EXPECT_EQ(SkillImpact::element_of({"heal", "holy"}), "holy");
	EXPECT_EQ(SkillImpact::element_of({"Fire"}), "");
	EXPECT_NEAR(to_hsv(SkillImpact::hash_color("abc")).h * 360, 234, 1e-6);
	EXPECT_NEAR(SkillImpact::impact_pitch("lightning"), 1.225, 1e-9);
}

TEST(SkillImpact, grows_with_power) {
	struct { int64_t power; int tier; } cases[] = {{-5, 0}, {99, 0}, {100, 1}, {349, 2}, {350, 3}, {1 << 30, 3}};
	for (auto [power, tier] : cases) EXPECT_EQ(SkillImpact::tier_of(power), tier) << power;
	EXPECT_EQ(SkillImpact::hitstop_kind(7), "slam");
	EXPECT_EQ(SkillImpact::hitstop_kind(-1), "hit");
	EXPECT_NEAR(SkillImpact::scorch_fade(7.5), 0.5, 1e-9);
}

TEST(SkillImpact, never_repeats_one_of_the_last_two_pitches) {
	int last = -1, second = -1, want[] = {4, 3, 2, 1, 3, 2, 0, 5};
	for (int i = 0; i < 8; i++) {
		int picked = SkillImpact::pick_variant(i, last, second, 6);
		EXPECT_EQ(picked, want[i]) << i;
		second = last, last = picked;
	}
	EXPECT_EQ(SkillImpact::pick_variant(0, 4, 5, 6), 0);
}
