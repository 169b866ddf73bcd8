// Where the fixed frame of the HUD lies on a screen of any shape. Lengths are pixels; `s` is the HUD's own scale.
#pragma once
#include <string>
#include <string_view>
#include "core/rect.h"

namespace HudLayout {

inline constexpr double MARGIN = 14, HOTBAR_H = 72, HELP_H = 24;
inline constexpr double STATUS_W = 300, STATUS_W_MIN = 220;
inline constexpr double MAP_WIDE = 176, MAP_NARROW = 128;
inline constexpr double NARROW_PX = 760;

double ui_scale(const Vec2& viewport);  // 0.85..1.45; ScreenLayout::ui_scale is for what is drawn over the scene
bool   is_narrow(const Vec2& viewport);

Rect scale_safe(const Rect& raw, const Vec2& window, const Vec2& viewport);  // device pixels to viewport pixels
Rect safe_rect(const Vec2& viewport, const Rect& safe);  // the whole screen when `safe` makes no sense

double map_size(const Vec2& viewport, double s);
double status_width(const Vec2& viewport, const Rect& safe, double s);

struct Frame {
	Rect status;   // height 0: as high as its content
	Rect minimap, clock, help;
};
Frame compute(const Vec2& viewport, const Rect& safe, double scale);
Rect  mission_rect(const Vec2& viewport, const Rect& safe, double scale, double status_bottom, double wanted_height);

// The room for large letters between the upper corners of the display. On a phone held upright there is none between them,
// so there it is the whole width.
struct Gap {
	double left, right, centre;  // px; centre: the middle of the whole screen
	bool   whole;

	double width() const { return right - left; }
	double middle(double wide) const;  // where the middle of a line of this width goes: the screen's centre if the line fits there
};
Gap gap(const Vec2& viewport, bool below_map = false);  // `below_map`: beside date and place, which are wider than the map

int quest_line_budget(const Vec2& viewport);
int quest_base_px(const Vec2& viewport);
std::string clamp_lines(const std::string& text, int lines);  // the first lines; the last one ends with "…" when more would follow

}  // namespace HudLayout
