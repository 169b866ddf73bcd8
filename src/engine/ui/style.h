// How the UI looks. Styles are plain values: copy one, change it, and give it to as many elements as you like.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

// Left, top, right and bottom, in pixels.
struct Sides {
	double left = 0, top = 0, right = 0, bottom = 0;

	constexpr Sides() = default;
	constexpr Sides(double all) : left(all), top(all), right(all), bottom(all) {}
	constexpr Sides(double across, double upright) : left(across), top(upright), right(across), bottom(upright) {}
	constexpr Sides(double left, double top, double right, double bottom) : left(left), top(top), right(right), bottom(bottom) {}
	bool operator==(const Sides&) const = default;
	Vec2 both() const { return {left + right, top + bottom}; }
	Vec2 corner() const { return {left, top}; }
};

inline constexpr Colour CLEAR{0, 0, 0, 0};

enum class Align { Start, Centre, End, Fill };

// The board behind a panel, button, field or bar.
struct BoxStyle {
	Colour fill         = CLEAR;
	Colour border       = CLEAR;
	Sides  border_width = 0;
	double radius       = 0;
	Sides  margin       = 0;  // from the edge to the content
	Colour shadow       = CLEAR;
	double shadow_size  = 0;  // px over which the shadow fades out
	double shadow_down  = 0;

	bool operator==(const BoxStyle&) const = default;
};

struct TextStyle {
	int    size           = 14;
	Colour colour         = {0.91, 0.925, 0.949};
	int    outline        = 3;
	Colour outline_colour = {0, 0, 0, 0.88};
	Align  align          = Align::Start;   // across
	Align  upright        = Align::Start;
	bool   wrap           = false;          // false: lines end only where the text has a line break
	bool   clip           = false;          // may be narrower than its text, the rest is cut off
	Colour shadow         = CLEAR;
	double shadow_down    = 2;

	bool operator==(const TextStyle&) const = default;
};

struct ButtonStyle {
	BoxStyle normal, hover, pressed, disabled, focus;
	Colour   text{0.91, 0.925, 0.949}, text_hover{0.949, 0.906, 0.788}, text_pressed{0.91, 0.714, 0.298}, text_disabled{0.42, 0.455, 0.51};
	int      size    = 14;
	int      outline = 0;
	Align    align   = Align::Centre;
	bool     clip    = false;  // may be narrower than its text: the letters shrink, and what still sticks out is cut off
	Vec2     min_size{0, 0};

	bool operator==(const ButtonStyle&) const = default;
};

struct FieldStyle {
	BoxStyle normal, focus;
	Colour   text{0.91, 0.925, 0.949}, placeholder{0.42, 0.455, 0.51}, caret{0.91, 0.714, 0.298}, chosen{0.91, 0.714, 0.298, 0.35};
	int      size = 14;

	bool operator==(const FieldStyle&) const = default;
};

struct BarStyle {
	BoxStyle back, fill;

	bool operator==(const BarStyle&) const = default;
};

// The styles of elements for which nobody chose one. A layer may have a theme of its own.
struct Theme {
	TextStyle   label, head_label;
	ButtonStyle button;
	BoxStyle    panel, tooltip;
	FieldStyle  field;
	BarStyle    bar;

	Theme();
};
