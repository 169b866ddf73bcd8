#include "rules/sky/weather_fx.h"

#include <algorithm>

#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"

namespace {

constexpr WeatherFx RAIN   {900, 3.2, {0, -18, 0}, 6.0, 9.0, 0.5, 1.3, 6, true, 0.0, 0, 0, {0.02, 0.55}, 0};
constexpr WeatherFx SNOW   {1400, 9.0, {0.55, -1.5, 0.25}, 0.2, 1.6, 0.5, 2.2, 14, true, 1.6, 30, 46, {0.18, 0.18}, 7};
constexpr WeatherFx TUMBLE {520, 7.0, {0, -1.6, 0}, 0.4, 1.2, 0.5, 1.3, 14, false, 1.6, 0, 0, {0.16, 0.11}, 0};

constexpr double SHOWER_EVERY = 200;  // s
constexpr double CLOUDING     = 12;   // s in which the rain grows to its full strength, and in which it stops

}  // namespace

double falling(Season::Fall kind, double clock) {
	if (kind != Season::Fall::Rain) return 1;
	int64_t turn   = int64_t(clock / SHOWER_EVERY);
	double  now    = clock - double(turn) * SHOWER_EVERY;
	Random  dice(StableHash::fnv31(fill("shower:%d", turn)));
	double  begin  = dice.real(10, 90);
	double  length = dice.real(50, 100);
	return smoothstep(begin, begin + CLOUDING, now) * smoothstep(begin + length, begin + length - CLOUDING, now);
}

WeatherFx weather_fx(Season::Fall kind, double particle_scale) {
	WeatherFx fx = kind == Season::Fall::Rain ? RAIN : kind == Season::Fall::Snow ? SNOW : TUMBLE;
	fx.amount    = std::max(40, int(fx.amount * std::max(particle_scale, 0.0)));
	return fx;
}
