#include "rules/feel/fanfare.h"

#include "core/text.h"

#include <algorithm>

namespace Fanfare {

static constexpr double POP_SEC = 0.28, HOLD_SEC = 1.4, TITLE_PEAK = 1.18;
static constexpr double RING_SEC = 0.9, RING_MAX = 0.42;      // s, share of the short side
static constexpr double PILLAR_SEC = 1.2, PILLAR_UP = 0.15;   // s, share of them until it is brightest
static constexpr double AREA_CAP = 0.22;                      // of the screen

static double soft_end(double share, double power) { return 1 - std::pow(1 - clamp(share, 0, 1), power); }

double title_scale(double t) {
	if (t <= POP_SEC) return blend(0.6, TITLE_PEAK, soft_end(t / POP_SEC, 3));
	return blend(TITLE_PEAK, 1, soft_end((t - POP_SEC) / (2 * POP_SEC), 2));
}

double alpha(double t) { return t < 0 ? 0 : clamp((SEC - t) / (SEC - HOLD_SEC), 0, 1); }

double ring_radius(double short_side, double t) { return std::max(short_side, 0.0) * RING_MAX * soft_end(t / RING_SEC, 2.2); }
double ring_alpha(double t) { return t < 0 ? 0 : std::max(1 - t / RING_SEC, 0.0); }

double pillar_alpha(double t) {
	double k = t / PILLAR_SEC;
	return k < PILLAR_UP ? std::max(k / PILLAR_UP, 0.0) : std::max((1 - k) / (1 - PILLAR_UP), 0.0);
}
double pillar_scale(double t) { return soft_end(t / (0.35 * PILLAR_SEC), 3); }

std::vector<std::string> stat_lines(const Stats& from, const Stats& to) {
	std::vector<std::string> lines;
	const auto tell = [&](std::string_view text, int64_t before, int64_t now) { if (before != now) lines.push_back(fill(text, before, now)); };
	tell("체력 %d → %d", from.hp, to.hp);
	tell("공격 %d → %d", from.attack, to.attack);
	tell("방어 %d → %d", from.defense, to.defense);
	return lines;
}

Rect layout(Vec2 viewport, const Rect& safe, double scale) {
	Vec2   screen = glm::max(viewport, Vec2{64, 64});
	Rect   area   = safe.size.x < 1 || safe.size.y < 1 ? Rect{{0, 0}, screen} : safe;
	double s      = clamp(scale, 0.5, 2.5);
	double margin = 14 * s;

	Vec2   size{std::min(560 * s, std::max(area.size.x - 2 * margin, 120.0)), std::min(200 * s, std::max(area.size.y - 2 * margin, 80.0))};
	double most = AREA_CAP * screen.x * screen.y;
	if (size.x * size.y > most) size.x = std::max(most / std::max(size.y, 1.0), 120.0);

	double top = area.at.y + margin, lowest = area.at.y + area.size.y - margin - size.y;
	double y   = std::max(std::min(area.at.y + 0.38 * area.size.y - size.y / 2, lowest), top);
	return {{area.at.x + (area.size.x - size.x) / 2, y}, size};
}

}  // namespace Fanfare
