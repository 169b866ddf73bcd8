// The look of every 2D screen in numbers: sizes, colours, gaps.
#pragma once
#include "core/colour.h"

namespace Tok {

// The sizes in px at which the pixel font is sharp; at others its squares are blurred.
inline constexpr int HUGE_TEXT = 44, TITLE = 28, HEAD = 22, BODY = 14, SUB = 11;
inline constexpr int GALMURI_SIZES[] = {11, 14, 22, 28, 44};

inline constexpr Colour
	BG_DEEP    = {0.039, 0.055, 0.078, 0.88},  // framed windows
	BG_PLATE   = {0.067, 0.09, 0.133, 0.76},   // boards inside them
	EDGE_BRASS = {0.561, 0.482, 0.306},
	EDGE_LITE  = {1, 1, 1, 0.1},
	INK_TITLE  = {0.949, 0.906, 0.788},
	INK_BODY   = {0.91, 0.925, 0.949},
	INK_SUB    = {0.682, 0.725, 0.788},
	INK_OFF    = {0.42, 0.455, 0.51},
	ACCENT     = {0.91, 0.714, 0.298},
	WARN       = {1, 0.604, 0.541},
	GOOD       = {0.561, 0.851, 0.604},
	BAR_HP     = {0.788, 0.231, 0.275},
	BAR_EXP    = {0.851, 0.659, 0.235},
	BAR_HP_LOW = {0.91, 0.341, 0.29};

inline constexpr double OUTLINE_ALPHA = 0.88;
inline constexpr int    OUTLINE_MIN   = 3;  // px
inline constexpr double GAP_XS = 4, GAP_S = 8, GAP_M = 12, GAP_L = 16;
inline constexpr double RADIUS_PLATE = 9, RADIUS_BAR = 4;
inline constexpr double TOUCH_MIN = 44;     // the smallest side of what a finger must hit

int font_px(int size, double scale);  // doubled on screens with a scale of 1.75 and more
int step_down(int px);                // the next smaller size of the pixel font
int outline_px(int font_size);

}  // namespace Tok
