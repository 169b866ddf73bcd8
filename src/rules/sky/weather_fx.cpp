#include "rules/sky/weather_fx.h"

#include <algorithm>

namespace {

constexpr WeatherFx RAIN   {900, 3.2, {0, -18, 0}, 6.0, 9.0, 0.5, 1.3, 6, true, 0.0, 0, 0, {0.02, 0.55}, 0};
constexpr WeatherFx SNOW   {1400, 9.0, {0.55, -1.5, 0.25}, 0.2, 1.6, 0.5, 2.2, 14, true, 1.6, 30, 46, {0.18, 0.18}, 7};
constexpr WeatherFx TUMBLE {520, 7.0, {0, -1.6, 0}, 0.4, 1.2, 0.5, 1.3, 14, false, 1.6, 0, 0, {0.16, 0.11}, 0};

}  // namespace

WeatherFx weather_fx(Season::Fall kind, double particle_scale) {
	WeatherFx fx = kind == Season::Fall::Rain ? RAIN : kind == Season::Fall::Snow ? SNOW : TUMBLE;
	fx.amount    = std::max(40, int(fx.amount * std::max(particle_scale, 0.0)));
	return fx;
}
