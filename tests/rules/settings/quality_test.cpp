#include <gtest/gtest.h>
#include <cmath>
#include "rules/settings/auto_quality.h"
#include "rules/settings/perf_probe.h"

TEST(PerfProbe, keeps_the_recent_past) {
	PerfProbe probe;
	for (double ms : {16.0, 17.0, 18.0, 0.0, -1.0, 1500.0, std::nan("")}) probe.push(ms);
	EXPECT_EQ(probe.line(), "59 fps · 17.0ms (제일 느림 18ms) · 괜찮음");
	probe.push(1000);
	for (int i = 0; i < 120; ++i) probe.push(10);
	EXPECT_EQ(probe.avg_ms(), 10);
	EXPECT_EQ(probe.worst_ms(), 1000);
}

TEST(PerfProbe, bounds_belong_to_the_better_grade) {
	struct { double ms; const char* grade; } cases[] = {{0, "매끄러움"}, {14, "매끄러움"}, {14.01, "괜찮음"}, {20, "괜찮음"}, {33, "버벅임"}, {33.5, "심각"}};
	for (const auto& c : cases) EXPECT_EQ(PerfProbe::grade(c.ms), c.grade) << c.ms;
}

TEST(AutoQuality, steps_down_fast_and_up_slowly) {
	AutoQuality quality;
	const auto checks = [&](int count, double ms) { for (int i = 0; i < count; ++i) quality.tick(ms, 0.5); return quality.step(); };
	EXPECT_EQ(checks(5, 30), 0);
	EXPECT_EQ(checks(1, 22), 0);  // neither slow nor fast: the time begins to count anew
	EXPECT_EQ(checks(5, 30), 0);
	EXPECT_EQ(checks(1, 30), 1);
	EXPECT_EQ(checks(19, 10), 1);
	EXPECT_EQ(checks(1, 10), 0);
	EXPECT_EQ(checks(60, 30), 3);
	EXPECT_EQ(quality.line(), "자동 그래픽: 3단계 최대한 가볍게");
}

TEST(AutoQuality, lightens_a_copy) {
	const GraphicsPreset light = AutoQuality::apply(GraphicsPresets::preset(true), 3);
	EXPECT_DOUBLE_EQ(light.render_scale, 0.55);
	EXPECT_DOUBLE_EQ(light.shadow_distance, 24.5);
	const GraphicsPreset pretty = AutoQuality::apply(GraphicsPresets::preset(false, 2), 3);
	EXPECT_DOUBLE_EQ(pretty.shadow_distance, 66.5);
	EXPECT_EQ(pretty.shadow_size, 1024);
	EXPECT_EQ(pretty.mesh_lod, 4);
	EXPECT_EQ(AutoQuality::apply(GraphicsPresets::preset(false, 2), 0), GraphicsPresets::preset(false, 2));
}
