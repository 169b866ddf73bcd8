#include "rules/settings/hud_layout.h"
#include "core/text.h"

namespace {

constexpr double PLACE_W = 220;  // px: width of the line that tells how far away the village is
constexpr double TALL    = 820;  // px; from here up the quest text has more room

Vec2 at_least_64(const Vec2& viewport) { return {std::max(viewport.x, 64.0), std::max(viewport.y, 64.0)}; }

}  // namespace

double HudLayout::ui_scale(const Vec2& viewport) {
	return clamp(std::min(std::max(viewport.x, 1.0), std::max(viewport.y, 1.0)) / 720, 0.85, 1.45);
}

bool HudLayout::is_narrow(const Vec2& viewport) { return viewport.x < NARROW_PX || viewport.x < viewport.y; }

Rect HudLayout::safe_rect(const Vec2& viewport, const Rect& safe) {
	const Rect whole{{0, 0}, viewport};
	if (safe.size.x <= 1 || safe.size.y <= 1) return whole;
	const Rect seen = safe.common(whole);
	return seen.size.x <= 1 || seen.size.y <= 1 ? whole : seen;
}

Rect HudLayout::scale_safe(const Rect& raw, const Vec2& window, const Vec2& viewport) {
	if (window.x <= 1 || window.y <= 1) return raw;
	const Vec2 ratio = viewport / window;
	if (std::abs(ratio.x - 1) <= 0.001 && std::abs(ratio.y - 1) <= 0.001) return raw;
	return {raw.at * ratio, raw.size * ratio};
}

double HudLayout::map_size(const Vec2& viewport, double s) {
	return std::min((is_narrow(viewport) ? MAP_NARROW : MAP_WIDE) * s, viewport.x * 0.25);
}

double HudLayout::status_width(const Vec2& viewport, const Rect& safe, double s) {
	const double room = safe.size.x - map_size(viewport, s) - 4 * MARGIN * s;
	return std::max(0.75 * STATUS_W_MIN, std::min(STATUS_W * s, room));
}

HudLayout::Frame HudLayout::compute(const Vec2& given, const Rect& safe, double scale) {
	const Vec2 viewport = at_least_64(given);
	const double s = clamp(scale, 0.5, 2.5), m = MARGIN * s;
	const Rect room = safe_rect(viewport, safe);
	const double map = map_size(viewport, s);
	const double map_x = room.right() - map - m;
	const double help_y = room.bottom() - HOTBAR_H * s - m - m - HELP_H * s;
	return {
		{room.left() + m, room.top() + m, status_width(viewport, room, s), 0},
		{map_x, room.top() + m, map, map},
		{map_x, room.top() + m + map + 0.5 * m, map, 22 * s},
		{room.left() + m, help_y, room.size.x * 0.5, HELP_H * s},
	};
}

Rect HudLayout::mission_rect(const Vec2& given, const Rect& safe, double scale, double status_bottom, double wanted_height) {
	const Vec2 viewport = at_least_64(given);
	const double s = clamp(scale, 0.5, 2.5), m = MARGIN * s;
	const Rect room = safe_rect(viewport, safe);
	const double most = std::max(room.size.y - (HOTBAR_H + HELP_H) * s - 3.5 * m, 40 * s);
	const double height = std::min(wanted_height > 1 ? wanted_height : 120 * s, most);
	const double width = std::min(420 * s, room.size.x - 2 * m);
	const double hotbar_top = room.bottom() - HOTBAR_H * s - m;
	const double y = hotbar_top - m - HELP_H * s - 0.5 * m - height;
	const double left = room.left() + m;
	if (status_bottom + m <= y) return {left, y, width, height};

	const double right = left + status_width(viewport, room, s) + m;
	const double beside = room.right() - m - right;
	if (beside >= 200 * s) return {right, y, std::min(width, beside), height};
	return {left, std::max(y, room.top() + m), width, height};
}

HudLayout::Gap HudLayout::gap(const Vec2& viewport, bool below_map) {
	if (viewport.x < viewport.y) return {0, viewport.x, viewport.x / 2, true};
	const Frame  hud   = compute(viewport, {}, ui_scale(viewport));
	const double lines = below_map ? std::max(PLACE_W, hud.minimap.size.x) : hud.minimap.size.x;
	return {hud.status.right() + MARGIN, hud.minimap.right() - lines - MARGIN, viewport.x / 2, false};
}

double HudLayout::Gap::middle(double wide) const { return std::max(std::min(centre, right - wide / 2), left + wide / 2); }

int HudLayout::quest_line_budget(const Vec2& viewport) { return viewport.y >= TALL ? 3 : 2; }
int HudLayout::quest_base_px(const Vec2& viewport) { return viewport.y >= TALL ? 16 : 15; }

std::string HudLayout::clamp_lines(const std::string& text, int lines) {
	if (lines <= 0) return "";
	std::vector<std::string> full = split(text, "\n", false);
	if (full.size() <= static_cast<size_t>(lines)) return text;
	full.resize(static_cast<size_t>(lines));
	return join(full, "\n") + "…";
}
