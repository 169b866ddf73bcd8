#include "screens/widgets/ui_style.h"

#include "engine/ui/ui.h"
#include "engine/window/window.h"
#include "rules/settings/hud_layout.h"

namespace UiStyle {

using namespace Tok;

BoxStyle panel_frame(bool light_gfx) {
	BoxStyle box{.fill = BG_DEEP, .border = EDGE_BRASS, .border_width = 2, .radius = RADIUS_FRAME, .margin = 3};
	if (!light_gfx) {
		box.shadow      = {0, 0, 0, 0.4};
		box.shadow_size = 8;
		box.shadow_down = 3;
	}
	return box;
}

BoxStyle panel_plate() {
	return {.fill = BG_PLATE, .border = EDGE_LITE, .border_width = {0, 1, 0, 0}, .radius = RADIUS_PLATE, .margin = {GAP_M, GAP_S + 2}};
}

BoxStyle hud_panel() {
	return {.fill = {0.05, 0.07, 0.1, 0.62}, .border = {0.62, 0.7, 0.84, 0.28}, .border_width = 1, .radius = 10, .margin = {11, 9}};
}

BoxStyle bar_fill(const Colour& colour) { return {.fill = colour, .border = colour.lightened(0.38), .border_width = {0, 1, 0, 0}, .radius = RADIUS_BAR}; }

BoxStyle bar_back(const Colour& colour) {
	return {.fill = {colour.r * 0.18, colour.g * 0.18, colour.b * 0.18, 0.85}, .border = {0, 0, 0, 0.45}, .border_width = 1, .radius = RADIUS_BAR};
}

BarStyle bar(const Colour& colour) { return {bar_back(colour), bar_fill(colour)}; }

BoxStyle button_box(ButtonKind kind) {
	struct Look { Colour fill, border; };
	static constexpr Look LOOKS[] = {
		{{0.082, 0.102, 0.141, 0.94}, EDGE_BRASS},              // normal
		{{0.141, 0.176, 0.235, 0.98}, ACCENT},                  // hover
		{{0.231, 0.184, 0.09}, INK_TITLE},                      // pressed: sits lower
		{{0.071, 0.078, 0.098, 0.7}, {0.231, 0.247, 0.278}},    // disabled
	};
	auto& look   = LOOKS[static_cast<int>(kind)];
	double below = kind == ButtonKind::Pressed ? 1 : 2;
	return {.fill = look.fill, .border = look.border, .border_width = {1, 1, 1, below}, .radius = RADIUS_TILE, .margin = {GAP_M, GAP_S}};
}

ButtonStyle button(int size, Vec2 min_size) {
	return {
		.normal = button_box(ButtonKind::Normal), .hover = button_box(ButtonKind::Hover), .pressed = button_box(ButtonKind::Pressed),
		.disabled = button_box(ButtonKind::Disabled), .focus = button_box(ButtonKind::Hover),
		.text = INK_BODY, .text_hover = INK_TITLE, .text_pressed = ACCENT, .text_disabled = INK_OFF, .size = size, .min_size = min_size,
	};
}

BoxStyle edit_box() {
	return {.fill = {0.031, 0.039, 0.059, 0.96}, .border = EDGE_BRASS, .border_width = 1, .radius = RADIUS_TILE, .margin = {GAP_S, GAP_XS}};
}

TextStyle text(int size, const Colour& colour, Align align, bool wrap) {
	return {.size = size, .colour = colour, .outline = outline_px(size), .outline_colour = {0, 0, 0, OUTLINE_ALPHA}, .align = align, .wrap = wrap};
}

Button& close_button(Element& parent, std::function<void()> on_press) {
	auto& close     = parent.add<Button>("X", std::move(on_press), button(HEAD, {TOUCH_MIN, TOUCH_MIN}));
	close.name      = "CloseButton";
	close.tooltip   = "닫기";
	close.focusable = false;
	close.fit       = Align::End;
	return close;
}

Rect safe_area(const Ui& ui) {
	return HudLayout::safe_rect(ui.size(), HudLayout::scale_safe(ui.window.safe_area(), ui.window.device_size(), ui.size()));
}

}  // namespace UiStyle
