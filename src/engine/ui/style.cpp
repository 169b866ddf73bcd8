#include "engine/ui/style.h"

namespace {

constexpr Colour BRASS{0.561, 0.482, 0.306}, GOLD{0.91, 0.714, 0.298}, IVORY{0.949, 0.906, 0.788};

// A box whose lower border is thicker, so that it looks like a button that can be pushed in.
BoxStyle tile(const Colour& fill, const Colour& border, double lower = 2) {
	return {.fill = fill, .border = border, .border_width = {1, 1, 1, lower}, .radius = 6, .margin = {12, 8}};
}

}  // namespace

Theme::Theme() {
	head_label      = label;
	head_label.size = 22;

	button.normal   = tile({0.082, 0.102, 0.141, 0.94}, BRASS);
	button.hover    = tile({0.141, 0.176, 0.235, 0.98}, GOLD);
	button.focus    = button.hover;
	button.pressed  = tile({0.231, 0.184, 0.09}, IVORY, 1);
	button.disabled = tile({0.071, 0.078, 0.098, 0.7}, {0.231, 0.247, 0.278});

	panel = {.fill = {0.039, 0.055, 0.078, 0.88}, .border = BRASS, .border_width = 2, .radius = 12, .margin = 12,
	         .shadow = {0, 0, 0, 0.4}, .shadow_size = 8, .shadow_down = 3};
	tooltip = {.fill = {0.067, 0.09, 0.133, 0.95}, .border = {1, 1, 1, 0.1}, .border_width = {0, 1, 0, 0}, .radius = 9, .margin = {12, 8}};

	field.normal = {.fill = {0.031, 0.039, 0.059, 0.96}, .border = BRASS, .border_width = 1, .radius = 6, .margin = {8, 4}};
	field.focus  = field.normal;
	field.focus.border = GOLD;

	bar.back = {.fill = {0.142, 0.042, 0.05, 0.85}, .border = {0, 0, 0, 0.45}, .border_width = 1, .radius = 4};
	bar.fill = {.fill = {0.788, 0.231, 0.275}, .border = {0.87, 0.52, 0.55}, .border_width = {0, 1, 0, 0}, .radius = 4};
}
