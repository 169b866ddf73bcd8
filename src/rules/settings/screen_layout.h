// Sizes and places that depend only on the size of the screen: of windows, the tutorial, and the touch stick. All in
// pixels.
#pragma once
#include "core/rect.h"

namespace ScreenLayout {

inline constexpr Vec2 PANEL_MAX{672, 540}, PANEL_MIN{280, 220};
inline constexpr Vec2 TUTORIAL_MAX{600, 420}, TUTORIAL_MIN{260, 160};
inline constexpr double DEAD_ZONE = 0.16;     // of the stick's radius
inline constexpr double STICK_RADIUS = 92;    // at scale 1
inline constexpr double LOOK_SENS = 0.0045;   // radians of turn per pixel of a finger's drag

double ui_scale(const Vec2& viewport);  // 0.75..1.6; the HUD's frame has its own rule (HudLayout)
Rect   panel_rect(const Vec2& viewport);     // the one window panel
Rect   tutorial_rect(const Vec2& viewport);
Rect   dialog_rect(const Vec2& viewport);    // the tutorial's line above the hotbar

bool is_stick_side(const Vec2& at, const Vec2& viewport);
Vec2 stick_vector(const Vec2& centre, const Vec2& touch, double radius = STICK_RADIUS);  // length 0..1, +y down
Vec2 stick_knob(const Vec2& centre, const Vec2& touch, double radius = STICK_RADIUS);    // never leaves the ring

}  // namespace ScreenLayout
