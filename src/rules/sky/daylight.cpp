#include "rules/sky/daylight.h"

#include <algorithm>
#include <cmath>

#include "core/text.h"

namespace {

constexpr double DAY_SHARE   = 0.78;  // of the real time, from sunrise to sunset
constexpr double DAY_HOURS   = Daylight::SUNSET - Daylight::SUNRISE;
constexpr double NIGHT_HOURS = 24.0 - DAY_HOURS;
constexpr double START_HOUR  = 5.0;
constexpr double TWILIGHT    = 0.9;  // hours of glow on either side of sunrise and sunset

constexpr double DAWN_END = (1.0 - DAY_SHARE) / NIGHT_HOURS;  // t at sunrise
constexpr double DAY_END  = DAWN_END + DAY_SHARE;             // t at sunset

constexpr Colour FOG_NIGHT{0.11, 0.14, 0.26};
constexpr Colour FOG_DAY{0.72, 0.8, 0.9};
constexpr Colour FOG_DAWN{0.86, 0.66, 0.72};
constexpr Colour FOG_DUSK{0.95, 0.6, 0.38};

double unit(double value) { return std::clamp(value, 0.0, 1.0); }

bool   by_day(double hour) { return hour >= Daylight::SUNRISE && hour <= Daylight::SUNSET; }
double since_sunset(double hour) { return positive_mod(hour - Daylight::SUNSET, 24.0); }

// 0..1 through the day, and again through the night.
double arc(double hour) {
	return by_day(hour) ? (hour - Daylight::SUNRISE) / DAY_HOURS : since_sunset(hour) / NIGHT_HOURS;
}

double hours_apart(double a, double b) {
	double d = std::abs(a - b);
	return std::min(d, 24.0 - d);
}

}  // namespace

double Daylight::hour(double t) {
	double u = positive_mod(t, 1.0);
	if (u < DAWN_END) return START_HOUR + u / DAWN_END;
	if (u < DAY_END) return SUNRISE + (u - DAWN_END) / DAY_SHARE * DAY_HOURS;
	return positive_mod(SUNSET + (u - DAY_END) / (1.0 - DAY_END) * (NIGHT_HOURS - 1.0), 24.0);
}

double Daylight::t_of_hour(double hour) {
	double h = positive_mod(hour, 24.0);
	if (h >= START_HOUR && h < SUNRISE) return (h - START_HOUR) * DAWN_END;
	if (by_day(h)) return DAWN_END + (h - SUNRISE) / DAY_HOURS * DAY_SHARE;
	return DAY_END + since_sunset(h) / (NIGHT_HOURS - 1.0) * (1.0 - DAY_END);
}

double Daylight::sun_altitude(double t) {
	double h = hour(t);
	return std::sin(PI * arc(h)) * (by_day(h) ? 1.0 : -0.8);
}

Vec3 Daylight::sun_rotation_deg(double t) {
	return {-3.0 - 75.0 * std::abs(sun_altitude(t)), -100.0 + 200.0 * arc(hour(t)), 0.0};
}

double Daylight::daylight(double t) {
	double h    = hour(t);
	double away = std::min(hours_apart(h, SUNRISE), hours_apart(h, SUNSET));
	double glow = away >= TWILIGHT ? 0.0 : (1.0 - away / TWILIGHT) * 0.16;
	return unit(std::max(sun_altitude(t), 0.0) + glow);
}

double Daylight::sun_or_moon(double t) {
	constexpr double FADES = 0.3;  // h
	return smoothstep(0, FADES, std::min(hours_apart(hour(t), SUNRISE), hours_apart(hour(t), SUNSET)));
}

bool   Daylight::is_night(double t) { return daylight(t) < 0.14; }
double Daylight::horizon_glow(double t) { return unit(1.0 - std::abs(sun_altitude(t)) / 0.25); }
double Daylight::night_alpha(double t) { return unit(1.0 - daylight(t) / 0.12); }

Vec3 Daylight::moon_dir(double t) {
	Vec3   turn  = sun_rotation_deg(t) * radians(1);
	double up    = std::clamp(-std::sin(turn.x), 0.16, 0.42);
	double level = std::sqrt(1.0 - up * up);
	return {std::sin(turn.y) * level, up, std::cos(turn.y) * level};
}

Colour Daylight::sun_color(double t) {
	double a = sun_altitude(t);
	if (a <= 0.0) return {0.48, 0.62, 0.96};
	return Colour{1.0, 0.55, 0.28}.mixed(Colour{1.0, 0.955, 0.9}, unit(a / 0.34));
}

double Daylight::sun_energy(double t) { return blend(0.52, 2.6, unit(sun_altitude(t))); }
double Daylight::shadow_opacity(double t) { return 0.25 + 0.75 * daylight(t); }

Colour Daylight::sky_top(double t) {
	return Colour{0.05, 0.08, 0.17}.mixed(Colour{0.3, 0.62, 0.95}, smoothstep(0.0, 0.55, daylight(t)));
}

Colour Daylight::sky_horizon(double t) {
	Colour plain = Colour{0.1, 0.14, 0.26}.mixed(Colour{0.72, 0.88, 1.0}, smoothstep(0.0, 0.6, daylight(t)));
	return plain.mixed(Colour{0.98, 0.5, 0.26}, 0.75 * horizon_glow(t));
}

double Daylight::sky_curve(double t) { return blend(0.14, 0.075, horizon_glow(t)); }
double Daylight::ambient_energy(double t) { return blend(0.42, 0.85, smoothstep(0.0, 0.6, daylight(t))); }

Colour Daylight::fog_color(double t) {
	Colour plain = FOG_NIGHT.mixed(FOG_DAY, smoothstep(0.0, 0.55, daylight(t)));
	return plain.mixed(hour(t) < 12.0 ? FOG_DAWN : FOG_DUSK, 0.6 * horizon_glow(t));
}

double Daylight::fog_density(double t) { return FOG_DENSITY_BASE + fog_extra(t); }

double Daylight::fog_extra(double t) {
	double morning = unit(1.0 - std::abs(hour(t) - 6.5) / 2.0);  // a mist that is thickest at half past six
	double night   = 1.0 - unit(daylight(t) / 0.35);
	return 0.0042 * morning + 0.0016 * night;
}

double Daylight::exposure(double t) { return blend(1.5, 1.0, smoothstep(0.0, 0.5, daylight(t))); }

double Daylight::grade_saturation(double t) {
	double plain = blend(0.9, 1.0, smoothstep(0.0, 0.5, daylight(t)));
	return std::clamp(plain + 0.145 * horizon_glow(t), 0.8, 1.12);
}

double Daylight::grade_contrast(double t) {
	double plain = blend(0.92, 1.0, smoothstep(0.0, 0.5, daylight(t)));
	return std::clamp(plain + 0.075 * horizon_glow(t), 0.85, 1.06);
}

double Daylight::brightness_factor(std::string_view mode) {
	return mode == "dark" ? 0.8 : mode == "bright" ? 1.35 : 1.0;
}

std::string Daylight::clock_text(double t) {
	double h    = hour(t);
	int    hh   = int(h);
	int    twelve = hh % 12 == 0 ? 12 : hh % 12;
	return fill("%s %d:%02d", hh < 12 ? "오전" : "오후", twelve, int((h - hh) * 60.0));
}

std::string Daylight::phase_name(double t) {
	constexpr struct { double before; const char* name; } PHASES[] = {
		{5, "한밤중"}, {7, "새벽"}, {11, "아침"}, {15, "한낮"}, {18, "오후"}, {20.5, "해질녘"}, {24, "밤"},
	};
	double h = hour(t);
	for (auto& phase : PHASES)
		if (h < phase.before) return phase.name;
	return "밤";
}
