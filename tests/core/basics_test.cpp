#include "core/colour.h"
#include "core/geometry.h"
#include "core/noise.h"
#include "core/random.h"
#include "core/result.h"
#include "core/signal.h"
#include "core/text.h"
#include "core/wall_clock.h"

#include <gtest/gtest.h>

TEST(Text, fills_every_slot_the_game_uses_and_survives_wrong_ones) {
	struct { std::string got, want; } cases[] = {
		{fill("%s 골드가 %d 모자라.", "백", 5), "백 골드가 5 모자라."},
		{fill("%02d:%02d", 7, 5.9), "07:05"},
		{fill("[%3d][%-3d][%+d]", 7, 7, 7), "[  7][7  ][+7]"},
		{fill("%.1f%% %.0f %0.2f", 12.25, 2.0, 1), "12.2% 2 1.00"},
		{fill("%08x", 0xBEEF), "0000beef"},
		{fill("%s", "%s %d {}"), "%s %d {}"},
		{fill("%d와 %d", 1), "1과 %d"},
		{fill("끝 %", 1), "끝 %"},
		{fill("%d", "글"), "글"},
		{fill("%d", 1e300), "9223372036854775807"},
	};
	for (auto& [got, want] : cases) EXPECT_EQ(got, want);
}

TEST(Text, counts_characters_not_bytes_and_keeps_broken_bytes_harmless) {
	EXPECT_EQ(length("모라칸 RPG"), 7u);
	EXPECT_EQ(cut("모라칸", 1, 1), "라");
	EXPECT_EQ(last_character("무림고수가"), U'가');
	EXPECT_FALSE(valid_utf8("\xEB\xAA"));
	EXPECT_FALSE(valid_utf8("\xC0\x80"));
	EXPECT_EQ(length("a\xFF\xEB"), 3u);
	EXPECT_EQ(last_character("a\xA4"), U'\xFFFD');
	EXPECT_EQ(from_characters(characters("한🐎글")), "한🐎글");
	EXPECT_EQ(split(",a,,b", ",", false), (std::vector<std::string>{"a", "b"}));
}

TEST(Geometry, turns_about_z_then_x_then_y) {
	Vec3 turn{0.4, -1.1, 2.0};
	auto one = [](Vec3 t) { return turn_matrix(t); };
	auto composed = one({0, turn.y, 0}) * one({turn.x, 0, 0}) * one({0, 0, turn.z});
	for (int i = 0; i < 3; i++) EXPECT_LT(glm::length(one(turn)[i] - composed[i]), 1e-12);
	EXPECT_LT(glm::length(one({0, PI / 2, 0}) * Vec3{0, 0, -1} - forward_minus_z(PI / 2)), 1e-12);
	EXPECT_NEAR(blend_angle(radians(170), radians(-170), 0.5), radians(180), 1e-12);
	EXPECT_EQ(floor_div(-1, 8), -1);
	EXPECT_EQ(positive_mod(int64_t{-1}, int64_t{8}), 7);
	EXPECT_NEAR(smoothstep(10, 5, 7.5), 0.5, 1e-12);
	EXPECT_EQ(saturated(-1e300), INT64_MIN);
}

TEST(Random, draws_the_same_on_every_machine_one_step_each) {
	Random random(42);
	uint32_t first = random.bits();
	uint32_t second = random.bits();
	EXPECT_EQ(first, 3270867926u);
	EXPECT_EQ(second, 1795671209u);
	Random a(7), b(7);
	a.real(), a.real(1, 5), a.whole(3, 3);
	b.bits(), b.bits(), b.bits();
	EXPECT_EQ(a.bits(), b.bits());
	int seen[3] = {};
	for (int i = 0; i < 3000; i++) seen[a.whole(-1, 1) + 1]++;
	for (int count : seen) EXPECT_NEAR(count, 1000, 120);
}

TEST(Noise, fills_its_range_smoothly_and_tiles_without_a_seam) {
	Noise  noise(20261018, 0.01, 4);
	double low = 0, high = 0, leap = 0;
	for (int i = 0; i < 40000; i++) {
		double x = (i % 200) * 31.7, y = (i / 200) * 29.3, v = noise.at(x, y);
		low  = std::min(low, v);
		high = std::max(high, v);
		leap = std::max(leap, std::abs(noise.at(x + 0.1, y) - v));
	}
	EXPECT_GT(high, 0.6);
	EXPECT_LE(high, 1.0);
	EXPECT_LT(low, -0.6);
	EXPECT_GE(low, -1.0);
	EXPECT_LT(leap, 0.02);

	auto  picture = Noise(1, 0.03).seamless(64, 64);
	float seam = 0, inside = 0;
	for (int y = 0; y < 64; y++) {
		seam   = std::max(seam, std::abs(picture[y * 64 + 63] - picture[y * 64]));
		inside = std::max(inside, std::abs(picture[y * 64 + 31] - picture[y * 64 + 32]));
	}
	EXPECT_LT(seam, inside * 2 + 0.02);
}

TEST(Colour, survives_the_way_to_hue_and_back) {
	for (const char* text : {"ff0000", "12ab9f", "808080", "000000", "fedcba"}) EXPECT_EQ(colour_text(from_hsv(to_hsv(colour(text)))), text);
	EXPECT_EQ(colour_text(colour("#f0a")), "ff00aa");
	Colour kept;
	EXPECT_FALSE(read_colour("#12345", kept));
	EXPECT_FALSE(read_colour("zzz", kept));
}

TEST(Signal, lets_listeners_do_what_they_like) {
	struct Ear : Tracked {
		std::string heard;
		void hear(int n) { heard += std::to_string(n); }
	};
	auto signal = std::make_unique<Signal<int>>();
	auto ear    = std::make_unique<Ear>();
	std::string order;
	signal->connect(*ear, &Ear::hear);
	signal->connect([&](int n) { if (n == 1) signal->connect([&](int) { order += "new"; }); });
	signal->once(*ear, [&](int) { order += "once "; });
	signal->emit(1);
	EXPECT_EQ(order, "once ");
	signal->emit(2);
	EXPECT_EQ(order, "once new");
	EXPECT_EQ(ear->heard, "12");
	ear.reset();
	int cut = 0;  // a listener that is disconnected while the signal calls the others isn't called any more
	signal->connect([&](int) { signal->disconnect(cut); });
	cut = signal->connect([&](int) { order += " cut"; });
	signal->connect([&](int) { signal.reset(); });
	signal->connect([&](int) { order += " after"; });
	signal->emit(3);
	EXPECT_EQ(order, "once newnew after");
}

TEST(WallClock, counts_calendar_days) {
	EXPECT_EQ(days_since_1970(1970, 1, 1), 0);
	EXPECT_EQ(days_since_1970(2000, 2, 29) + 1, days_since_1970(2000, 3, 1));
	EXPECT_EQ(days_since_1970(2026, 12, 31), 20818);
	WallClock clock;
	clock.stop_at(100);
	clock.advance(1.5);
	EXPECT_EQ(clock.unix_time(), 101);
	EXPECT_EQ(clock.ticks_msec(), 1500);
}
