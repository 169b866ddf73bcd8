#include "rules/feel/fx_rules.h"

#include <gtest/gtest.h>

TEST(FxRules, scales_a_burst_by_settings_and_strength_and_drops_what_is_too_thin) {
	struct { const char* kind; double juice, scale, level; int amount; } cases[] = {
		{"hit_spark", 1, 1, 0.7, 5},    {"hit_spark", 0.6, 0.4, 0.7, 0},     {"ult_nova", 0.6, 0.4, 1, 8}, {"crit_spark", 0.3, 0.4, 1, 0},
		{"skill_burst", 0.3, 0.4, 0.45, 2}, {"step_dust", 1, 0.99, 1, 0},    {"step_dust", 1, 1, 1, 4},    {"ult_nova", 1, 2, 7, 48},
		{"ult_nova", 0, 1, 1, 0},       {"ult_nova", 1, 0, 1, 0},            {"sneeze", 1, 1, 1, 0},
	};
	for (auto& c : cases) {
		auto burst = FxRules::config(c.kind, c.juice, c.scale, c.level);
		EXPECT_EQ(burst ? burst->amount : 0, c.amount) << c.kind << " " << c.juice << " " << c.scale;
	}
	auto spark = FxRules::config("hit_spark", 1, 1, 0.7);
	EXPECT_NEAR(spark->speed, 4.725, 1e-9);
	EXPECT_NEAR(spark->size, 0.1696, 1e-9);
}

TEST(FxRules, runs_a_particle_from_a_hot_core_to_a_clear_dark_edge) {
	auto [core, edge] = FxRules::ramp_colors("hit_spark", {1, 0.92, 0.55, 0.95});
	EXPECT_NEAR(core.b, 0.8875, 1e-9);
	EXPECT_NEAR(core.a, 0.95, 1e-9);
	EXPECT_NEAR(edge.g, 0.5704, 1e-9);
	EXPECT_EQ(edge.a, 0);
	EXPECT_NEAR(FxRules::ramp_colors("sneeze", {0, 0, 0}).first.r, 0.45, 1e-9);
}

TEST(FxRules, lets_rings_novas_and_lights_grow_and_fade_within_their_time) {
	struct { double value, wanted; } cases[] = {
		{FxRules::ring_radius(2, 0), 0.5},    {FxRules::ring_radius(2, 1), 2.6}, {FxRules::ring_alpha(0.19), 0.375}, {FxRules::ring_alpha(1), 0},
		{FxRules::nova_radius(0.2, 0), 0.06}, {FxRules::nova_radius(4, 9), 4},   {FxRules::nova_alpha(0), 0.55},     {FxRules::nova_alpha(0.55), 0},
		{FxRules::light_fade(-1), 1},         {FxRules::light_fade(0.09), 0.25}, {FxRules::light_fade(0.18), 0},
	};
	for (auto [value, wanted] : cases) EXPECT_NEAR(value, wanted, 1e-9);

	EXPECT_FALSE(FxRules::impact_light(1));
	EXPECT_EQ(FxRules::impact_light(7)->energy, 6);
	EXPECT_NEAR(FxRules::impact_light(0, true, true)->range, 11.2, 1e-9);
}
