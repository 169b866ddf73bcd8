#include "rules/settings/screen_layout.h"
#include "rules/settings/hud_layout.h"

namespace {

constexpr double SIDE = 12;  // px kept free at the edges

double fit(double wanted, double room, double least) { return std::max(least, std::min(wanted, room)); }

}  // namespace

double ScreenLayout::ui_scale(const Vec2& viewport) {
	if (viewport.x <= 0 || viewport.y <= 0) return 1;
	return clamp(std::min(viewport.x / 1280, viewport.y / 720), 0.75, 1.6);
}

Rect ScreenLayout::panel_rect(const Vec2& v) {
	if (v.x <= 0 || v.y <= 0) return {{300, 70}, PANEL_MAX};
	const double top = std::min(70.0, 0.08 * v.y);
	const double width = fit(PANEL_MAX.x, v.x - 2 * SIDE, PANEL_MIN.x);
	const double height = fit(PANEL_MAX.y, v.y - top - SIDE, PANEL_MIN.y);
	const double x = std::max(SIDE, (v.x - width) / 2);
	double y = std::max(top, (v.y - height) / 2);
	if (y + height > v.y) y = std::max(0.0, v.y - height);
	return {x, y, width, height};
}

Rect ScreenLayout::tutorial_rect(const Vec2& v) {
	if (v.x <= 0 || v.y <= 0) return {{340, 150}, TUTORIAL_MAX};
	const double width = fit(TUTORIAL_MAX.x, v.x - 2 * SIDE, TUTORIAL_MIN.x);
	const double height = fit(TUTORIAL_MAX.y, v.y - 2 * SIDE, TUTORIAL_MIN.y);
	double x = std::max(SIDE, (v.x - width) / 2), y = std::max(SIDE, (v.y - height) / 2);
	if (x + width > v.x) x = std::max(0.0, v.x - width);
	if (y + height > v.y) y = std::max(0.0, v.y - height);
	return {x, y, width, height};
}

Rect ScreenLayout::dialog_rect(const Vec2& v) {
	if (v.x <= 0 || v.y <= 0) return {120, 500, 1040, 90};
	const double s = HudLayout::ui_scale(v);
	const double reserve = (HudLayout::HOTBAR_H + HudLayout::HELP_H) * s + HudLayout::MARGIN * s * 3.4;
	const double width = std::max(200.0, v.x - 2 * SIDE);
	const double height = std::min(clamp(0.16 * v.y, 72, 140), std::max(v.y - reserve - SIDE, 48.0));
	const double y = std::max(0.0, v.y - height - std::max(reserve, 0.06 * v.y));
	return {std::max(0.0, (v.x - width) / 2), y, width, height};
}

bool ScreenLayout::is_stick_side(const Vec2& at, const Vec2& viewport) { return at.x < viewport.x * 0.5; }

Vec2 ScreenLayout::stick_vector(const Vec2& centre, const Vec2& touch, double radius) {
	if (radius <= 0) return {0, 0};
	const Vec2 d = touch - centre;
	const double length = glm::length(d), share = length / radius;
	if (share < DEAD_ZONE) return {0, 0};
	return d / length * clamp((share - DEAD_ZONE) / (1 - DEAD_ZONE), 0, 1);
}

Vec2 ScreenLayout::stick_knob(const Vec2& centre, const Vec2& touch, double radius) {
	const Vec2 d = touch - centre;
	const double length = glm::length(d);
	return length > radius ? centre + d / length * radius : touch;
}
