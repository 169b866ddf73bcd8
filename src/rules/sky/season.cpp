#include "rules/sky/season.h"

#include <algorithm>

#include "core/geometry.h"
#include "core/text.h"
#include "rules/sky/game_time.h"

namespace {

constexpr double BLEND_TAIL = 0.15;

constexpr Season::Look LOOKS[] = {
	{
		.name = "봄", .symbol = "♣",
		.foliage = {0.72, 0.86, 0.62}, .ground = {0.8, 0.78, 0.7},
		.sky_top = {0.42, 0.7, 0.96}, .sky_horizon = {0.8, 0.9, 0.98}, .fog = {0.78, 0.78, 0.82}, .fog_density = 0.01,
		.accent = {0.96, 0.72, 0.8}, .flowers = {{0.96, 0.74, 0.82}, {0.98, 0.94, 0.9}, {0.9, 0.84, 0.96}},
		.fall = Season::Fall::Petal, .fall_color = {0.98, 0.78, 0.86},
		.snow = 0, .bright = 1.06, .sat = 1.0, .grow_rate = 1.3,
		.notice = "봄이 왔다. 마을에 벚꽃이 날린다",
	},
	{
		.name = "여름", .symbol = "♨",
		.foliage = {0.46, 0.72, 0.44}, .ground = {0.72, 0.72, 0.6},
		.sky_top = {0.34, 0.66, 0.96}, .sky_horizon = {0.82, 0.92, 0.99}, .fog = {0.74, 0.78, 0.76}, .fog_density = 0.014,
		.accent = {0.96, 0.9, 0.4}, .flowers = {{0.96, 0.9, 0.4}, {0.98, 0.98, 0.92}, {0.86, 0.92, 0.44}},
		.fall = Season::Fall::Rain, .fall_color = {0.7, 0.8, 0.9},
		.snow = 0, .bright = 0.94, .sat = 1.06, .grow_rate = 1.15,
		.notice = "여름이다. 풀이 짙어지고 소나기가 온다",
	},
	{
		.name = "가을", .symbol = "♠",
		.foliage = {0.86, 0.52, 0.26}, .ground = {0.82, 0.74, 0.58},
		.sky_top = {0.4, 0.62, 0.88}, .sky_horizon = {0.88, 0.86, 0.76}, .fog = {0.8, 0.72, 0.58}, .fog_density = 0.016,
		.accent = {0.78, 0.18, 0.16}, .flowers = {{0.86, 0.36, 0.22}, {0.92, 0.72, 0.3}, {0.74, 0.58, 0.32}},
		.fall = Season::Fall::Leaf, .fall_color = {0.8, 0.36, 0.2},
		.snow = 0, .bright = 1.0, .sat = 1.1, .grow_rate = 1.0,
		.notice = "가을이다. 온 산이 빨갛게 물들었다",
	},
	{
		.name = "겨울", .symbol = "☆",
		.foliage = {0.74, 0.78, 0.8}, .ground = {0.92, 0.94, 0.97},
		.sky_top = {0.4, 0.64, 0.9}, .sky_horizon = {0.8, 0.9, 0.97}, .fog = {0.84, 0.87, 0.9}, .fog_density = 0.02,
		.accent = {0.72, 0.14, 0.14}, .flowers = {{0.9, 0.9, 0.94}, {0.76, 0.2, 0.2}, {0.86, 0.88, 0.92}},
		.fall = Season::Fall::Snow, .fall_color = {0.98, 0.99, 1.0},
		.snow = 1, .bright = 1.3, .sat = 0.22, .grow_rate = 0.35,
		.notice = "겨울이다. 눈이 쌓이고 작물이 안 자란다",
	},
};

}  // namespace

const Season::Look& Season::look(Id season) { return LOOKS[season]; }

Season::Id Season::of_day(int day) { return Id(day / SEASON_DAYS % 4); }
Season::Id Season::current(double clock) { return of_day(GameTime::total_days(clock)); }
Season::Id Season::next(Id season) { return Id((season + 1) % 4); }

int Season::day_in_season(double clock) { return GameTime::total_days(clock) % SEASON_DAYS + 1; }

double Season::progress(double clock) {
	return std::clamp((day_in_season(clock) - 1 + GameTime::day_progress(clock)) / SEASON_DAYS, 0.0, 1.0);
}

double Season::blend_weight(double clock) {
	return std::max(0.0, (progress(clock) - (1.0 - BLEND_TAIL)) / BLEND_TAIL);
}

Colour Season::color_now(double clock, Colour Look::* which) {
	Id now = current(clock);
	return (look(now).*which).mixed(look(next(now)).*which, blend_weight(clock));
}

double Season::value_now(double clock, double Look::* which) {
	Id now = current(clock);
	return blend(look(now).*which, look(next(now)).*which, blend_weight(clock));
}

Colour Season::foliage_tint(Id season) {
	const Look& row  = look(season);
	Colour      leaf = row.foliage;
	double      k    = row.bright * 3.0 / (leaf.r + leaf.g + leaf.b);
	return {leaf.r * k, leaf.g * k, leaf.b * k, row.sat};
}

Colour Season::foliage_tint_now(double clock) {
	Id now = current(clock);
	return foliage_tint(now).mixed(foliage_tint(next(now)), blend_weight(clock));
}

std::string Season::label(double clock) {
	const Look& now = look(current(clock));
	return fill("%s %s %d일째", now.symbol, now.name, day_in_season(clock));
}
