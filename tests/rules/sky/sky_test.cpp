#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "rules/sky/weather_fx.h"

#include <gtest/gtest.h>

constexpr double DAY = GameTime::DAY_SECONDS;

TEST(GameTime, counts_down_to_the_market_and_the_eclipse) {
	struct { double clock; int day, month, market, eclipse; } cases[] = {
		{0, 1, 1, 3600, 8400},
		{6 * DAY - 0.5, 6, 1, 0, 4800},
		{6 * DAY, 7, 1, 600, 4800},          // on the market day itself, the time until it ends
		{15 * DAY, 16, 1, 21 * 600, 29 * 600},
		{360 * DAY, 1, 13, 3600, 8400},      // months go on without end, because there are no years
	};
	for (auto& c : cases) {
		EXPECT_EQ(GameTime::day_of_month(c.clock), c.day) << c.clock;
		EXPECT_EQ(GameTime::month(c.clock), c.month) << c.clock;
		EXPECT_EQ(GameTime::seconds_to_market(c.clock), c.market) << c.clock;
		EXPECT_EQ(GameTime::seconds_to_eclipse(c.clock), c.eclipse) << c.clock;
	}
	EXPECT_EQ(GameTime::market_text(0), "다음 장날까지 60분 0초");
	double clock = 5;
	GameTime::advance(clock, -3);
	EXPECT_EQ(clock, 5);
}

TEST(Daylight, follows_the_hours_of_an_uneven_day) {
	struct { double hour, t, altitude, light; bool night; } cases[] = {
		{0.75, 0.911, -0.8, 0, true},     {5, 0, -0.236, 0, true},          {6, 0.021, 0, 0.16, false},
		{7, 0.0787, 0.231, 0.231, false}, {12.75, 0.411, 1, 1, false},      {18, 0.7143, 0.342, 0.342, false},
		{19.5, 0.801, 0, 0.16, false},    {20, 0.8114, -0.119, 0.071, true},
	};
	for (auto& c : cases) {
		double t = Daylight::t_of_hour(c.hour);
		EXPECT_NEAR(t, c.t, 0.0006) << c.hour;
		EXPECT_NEAR(Daylight::hour(t), c.hour, 1e-9);
		EXPECT_NEAR(Daylight::sun_altitude(t), c.altitude, 0.0006) << c.hour;
		EXPECT_NEAR(Daylight::daylight(t), c.light, 0.0006) << c.hour;
		EXPECT_EQ(Daylight::is_night(t), c.night) << c.hour;
	}
	EXPECT_EQ(Daylight::clock_text(0), "오전 5:00");
	EXPECT_EQ(Daylight::clock_text(0.5), "오후 2:17");
	EXPECT_EQ(Daylight::clock_text(Daylight::t_of_hour(0.2201)), "오전 12:13");
	EXPECT_NEAR(Daylight::hour(-1), 5, 1e-9);
}

TEST(Daylight, keeps_the_moon_above_the_horizon_on_the_lights_side) {
	for (double t = 0; t < 1; t += 0.01) {
		Vec3 moon = Daylight::moon_dir(t);
		EXPECT_NEAR(glm::length(moon), 1, 1e-9);
		EXPECT_GE(moon.y, 0.16 - 1e-9);
		EXPECT_LE(moon.y, 0.42 + 1e-9);
		Vec3   turn    = Daylight::sun_rotation_deg(t) * radians(1);
		Vec3   shining = turn_matrix(turn) * Vec3{0, 0, -1};
		EXPECT_LT(glm::dot(moon, shining), 0) << t;
	}
}

TEST(Season, blends_into_the_next_at_its_end) {
	using namespace Season;
	double year = 12 * DAY, late_autumn = (6 + 3 * 0.925) * DAY;
	EXPECT_EQ(current(0), Spring);
	EXPECT_EQ(current(3 * DAY), Summer);
	EXPECT_EQ(current(year), Spring);
	EXPECT_NEAR(value_now(late_autumn, &Look::snow), 0.5, 1e-9);
	EXPECT_EQ(value_now(late_autumn - DAY, &Look::snow), 0);
	EXPECT_NEAR(value_now(year - 0.001, &Look::snow), 0, 1e-4);  // the snow melts before winter ends, not at once when spring begins
	EXPECT_NEAR(foliage_tint(Winter).r, 1.244, 0.001);
	EXPECT_EQ(foliage_tint(Winter).a, 0.22);
}

TEST(WeatherFx, rains_in_showers_all_summer_and_snows_all_winter) {
	int wet = 0, showers = 0;
	for (int second = 0; second < 3 * DAY; second++) {
		double before = falling(Season::Fall::Rain, 3 * DAY + second - 1), now = falling(Season::Fall::Rain, 3 * DAY + second);
		EXPECT_LT(std::abs(now - before), 0.2) << second;  // it comes and goes gently
		wet += now > 0;
		showers += now > 0 && before == 0;
		EXPECT_EQ(falling(Season::Fall::Snow, second), 1);
	}
	EXPECT_EQ(showers, 9);
	EXPECT_GT(wet, 0.25 * 3 * DAY);
	EXPECT_LT(wet, 0.5 * 3 * DAY);
}

TEST(WeatherFx, scales_with_the_graphics_but_never_vanishes) {
	EXPECT_EQ(weather_fx(Season::Fall::Rain, 0.5).amount, 450);
	EXPECT_EQ(weather_fx(Season::Fall::Snow, -1).amount, 40);
}
